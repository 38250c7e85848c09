#include "tutorial/TutorialData.h"

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/scene/World.h"

namespace Corvane::Falvora::Tutorial {

void TutorialParameter::Describe(Type<TutorialParameter>& type) {
    type.Fields<&TutorialParameter::key, &TutorialParameter::value>();
}

void TutorialStepData::Describe(Type<TutorialStepData>& type) {
    type.Field<&TutorialStepData::_stepType>("type");
    type.Field<&TutorialStepData::_parameters>("Parameter");
    type.Field<&TutorialStepData::_analyticsStep>("analytics");
    type.Fields<&TutorialStepData::_disabled>();
}

void TutorialSequenceData::Describe(Type<TutorialSequenceData>& type) {
    type.Field<&TutorialSequenceData::_sequenceName>("name");
    type.Fields<&TutorialSequenceData::_id, &TutorialSequenceData::_step>();
    type.Field<&TutorialSequenceData::_startTriggerType>("startTrigger");
    type.Field<&TutorialSequenceData::_startTriggerParameter>("startParameter");
    type.Field<&TutorialSequenceData::_breakTriggerType>("breakTrigger");
    type.Field<&TutorialSequenceData::_breakTriggerParameter>("breakParameter");
    type.Fields<&TutorialSequenceData::_disabled>();
    type.Field<&TutorialSequenceData::_steps>("Step");
}

void TutorialData::Describe(Type<TutorialData>& type) {
    type.Field<&TutorialData::_sequences>("Sequence");
}

void TutorialNameData::Describe(Type<TutorialNameData>& type) {
    type.Field<&TutorialNameData::_names>("Name");
}

template <class T>
static std::vector<const T*> SelectEnabled(const std::vector<T>& records) {
    std::vector<const T*> enabled;
    for (const T& record : records) {
        if (!record.IsDisabled()) enabled.push_back(&record);
    }
    return enabled;
}

const Dictionary<std::string, std::string>& TutorialStepData::Parameters() const {
    if (_parametersCached) return *_parametersCached;
    auto& cache = _parametersCached.emplace();
    for (auto& [key, value] : _parameters) {
        if (cache.Contains(key)) {
            Log::Error(FormatText("Duplicate parameter {0} in tutorial step {1}!", key, EnumToText(_stepType)));
        } else {
            cache.Add(key, value);
        }
    }
    return cache;
}

std::string TutorialStepData::GetParameter(const std::string& key, bool isRequired) const {
    if (const std::string* value = Parameters().Find(key)) return *value;
    if (isRequired)
        throw KeyNotFoundError(FormatText("Failed to find parameter {0} on step {1}!", key, EnumToText(_stepType)));
    return {};
}

std::vector<const TutorialStepData*> TutorialSequenceData::Steps() const {
    return SelectEnabled(_steps);
}

std::vector<const TutorialSequenceData*> TutorialData::GetSequences() const {
    return SelectEnabled(_sequences);
}

std::vector<const TutorialSequenceData*> TutorialConfig::GetTutorialSequences() {
    Assets* assets = World::Current().FindAssets();
    if (!_tutorialData && assets) _tutorialData = assets->Load<TutorialData>(RESOURCES_PATH);
    if (_tutorialData) return _tutorialData->GetSequences();
    Log::Error("There is no tutorial: " + std::string(RESOURCES_PATH) + " can't be read");
    return {};
}

}  // namespace Corvane::Falvora::Tutorial
