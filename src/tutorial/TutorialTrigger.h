#pragma once

#include <string>

#include "core/ITutorialTriggers.h"

namespace Corvane::Falvora::Tutorial {

/// A moment that was reported to the tutorial.
class TutorialTrigger {
public:
    TutorialTrigger(TutorialTriggerType triggerType, std::string parameter)
        : _triggerType(triggerType), _parameter(std::move(parameter)) {}

    /// Is it what somebody waits for? An empty parameter accepts any.
    bool IsValidFor(TutorialTriggerType triggerType, const std::string& parameter) const {
        return _triggerType == triggerType && (parameter.empty() || parameter == _parameter);
    }

private:
    TutorialTriggerType _triggerType;
    std::string _parameter;
};

}  // namespace Corvane::Falvora::Tutorial
