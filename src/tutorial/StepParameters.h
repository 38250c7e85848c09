#pragma once

#include <string>

#include "core/extensions/StringExtensions.h"
#include "tutorial/TutorialData.h"

namespace Corvane::Falvora::Tutorial {

/// Reads a step's parameters as what they stand for. One that is missing or doesn't fit throws, unless it is optional.
class StepParameters {
public:
    explicit StepParameters(const TutorialStepData& data) : _data(data) {}

    const TutorialStepData& Data() const { return _data; }

    std::string Text(const char* key) const { return _data.GetParameter(key, true); }
    float Float(const char* key) const;
    int Int(const char* key) const;
    bool Bool(const char* key) const;
    template <class E>
    E Enum(const char* key) const {
        return StringExtensions::AsEnum<E>(Text(key));
    }

    std::string OptionalText(const char* key) const { return _data.GetParameter(key, false); }
    /// `standard` for anything but "True" and "False".
    bool OptionalBool(const char* key, bool standard) const;
    /// "20x10". Zero without an x, and with too many, which is logged.
    Vector2 OptionalVector(const char* key) const;

private:
    const TutorialStepData& _data;
};

}  // namespace Corvane::Falvora::Tutorial
