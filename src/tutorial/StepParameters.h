#pragma once

#include <optional>
#include <string>

#include "engine/base/EnumNames.h"
#include "engine/base/Text.h"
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
        return Checked(EnumFromText<E>(Text(key)), key, "a name that the game knows");
    }

    std::string OptionalText(const char* key) const { return _data.GetParameter(key, false); }
    /// `standard` for anything but "True" and "False".
    bool OptionalBool(const char* key, bool standard) const;
    /// "20x10". Zero without an x, and with too many, which is logged.
    Vector2 OptionalVector(const char* key) const;

private:
    template <class T>
    T Checked(std::optional<T> value, const char* key, const char* expected) const {
        if (value) return *value;
        throw ArgumentError(FormatText("Parameter {0} should be {1}, not \"{2}\"", key, expected, Text(key)));
    }

    const TutorialStepData& _data;
};

}  // namespace Corvane::Falvora::Tutorial
