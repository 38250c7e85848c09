#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "core/ITutorialTriggers.h"
#include "engine/base/Dictionary.h"
#include "tutorial/TutorialStepType.h"

/// The tutorial's script, authored in "Tutorial/TutorialConfig":
///
///     <TutorialData>
///         <Sequence name="First flight" id="1" step="1" startTrigger="StartGameOverride" breakTrigger="LeaveBattle">
///             <Step type="WaitTrigger" analytics="fb_start">
///                 <Parameter key="trigger_name" value="PlayerSpawn"/>
///
/// Sequences and steps that are `disabled` are as good as not there.
namespace Corvane::Falvora::Tutorial {

struct TutorialParameter {
    static void Describe(Type<TutorialParameter>& type);

    std::string key, value;
};

/// One step and its settings.
class TutorialStepData {
public:
    static void Describe(Type<TutorialStepData>& type);

    TutorialStepType StepType() const { return _stepType; }
    /// Reported once the step is done; may be empty.
    const std::string& AnalyticsStep() const { return _analyticsStep; }
    bool IsDisabled() const { return _disabled; }

    /// Empty if it isn't there; throws KeyNotFoundError if it is required.
    std::string GetParameter(const std::string& key, bool isRequired) const;
    bool HasParameter(const std::string& key) const { return Parameters().Contains(key); }

private:
    const Dictionary<std::string, std::string>& Parameters() const;

    TutorialStepType _stepType = TutorialStepType::Empty;
    std::vector<TutorialParameter> _parameters;
    std::string _analyticsStep;
    bool _disabled = false;
    mutable std::optional<Dictionary<std::string, std::string>> _parametersCached;
};

/// Steps that run one after the other. The player's progress is counted in sequences.
class TutorialSequenceData {
public:
    static void Describe(Type<TutorialSequenceData>& type);

    const std::string& SequenceName() const { return _sequenceName; }  // only for the author
    int SequenceId() const { return _id; }                             // its chapter
    /// Its place, higher than in all chapters before: the server keeps only the highest.
    int SequenceStep() const { return _step; }
    TutorialTriggerType StartTriggerType() const { return _startTriggerType; }
    const std::string& StartTriggerParameter() const { return _startTriggerParameter; }  // empty: any
    /// What ends it early.
    TutorialTriggerType BreakTriggerType() const { return _breakTriggerType; }
    const std::string& BreakTriggerParameter() const { return _breakTriggerParameter; }
    bool IsDisabled() const { return _disabled; }
    std::vector<const TutorialStepData*> Steps() const;

private:
    std::string _sequenceName;
    int _id = 0;
    int _step = 0;
    TutorialTriggerType _startTriggerType = TutorialTriggerType::StartGameOverride;
    std::string _startTriggerParameter;
    TutorialTriggerType _breakTriggerType = TutorialTriggerType::StartGameOverride;
    std::string _breakTriggerParameter;
    bool _disabled = false;
    std::vector<TutorialStepData> _steps;
};

/// The whole script.
class TutorialData {
public:
    static void Describe(Type<TutorialData>& type);

    /// In the order in which they are written.
    std::vector<const TutorialSequenceData*> GetSequences() const;

private:
    std::vector<TutorialSequenceData> _sequences;
};

/// Suggestions for a new player's name, authored in "Tutorial/TutorialNames".
class TutorialNameData {
public:
    static void Describe(Type<TutorialNameData>& type);
    const std::vector<std::string>& GetTutorialNames() const { return _names; }

private:
    std::vector<std::string> _names;
};

/// Finds the script and keeps it. Without one there is no tutorial, which is logged.
class TutorialConfig {
public:
    using MadeOnDemand = TutorialConfig;

    static constexpr const char* RESOURCES_PATH = "Tutorial/TutorialConfig";

    std::vector<const TutorialSequenceData*> GetTutorialSequences();

private:
    std::shared_ptr<TutorialData> _tutorialData;
};

}  // namespace Corvane::Falvora::Tutorial
