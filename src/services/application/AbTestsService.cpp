#include "services/application/AbTestsService.h"

#include "core/settings/ControlSettings.h"

namespace Corvane::Falvora {

void AbTestsService::Init(ITutorialProgress* tutorial) {
    _tutorial = tutorial;
    // Only now, behind the tutorial: it must have heard of a profile before it is asked about it.
    _player.OnUpdated.Subscribe(this, &AbTestsService::PlayerOnUpdated);
}

void AbTestsService::PlayerOnUpdated() {
    constexpr auto Setting = ControlSettingType::ControlType;
    constexpr float DirectControl = 1;
    bool isLearning = _tutorial && !_tutorial->IsTutorialCompleted();
    if (isLearning && _player.TutorialStep() <= 0) return;  // he hasn't begun
    _player.OnUpdated.Unsubscribe(this, &AbTestsService::PlayerOnUpdated);
    if (!isLearning || !IsInGroupA(CONTROL_TYPE_EXPERIMENT)) return;
    const std::optional<float> ofLesson = ControlSettings::Override(Setting, std::nullopt);
    ControlSettings::SaveSettingValue(Setting, DirectControl);
    ControlSettings::Override(Setting, ofLesson);  // a battle that he is learning in goes on as it began
}

bool AbTestsService::IsInGroupA(const char* experiment) const {
    const AbExperiment* found = _player.TryGetExperiment(experiment);
    return found && found->Group == "A";
}

}  // namespace Corvane::Falvora
