#include "tutorial/StepParameters.h"

#include <algorithm>

#include "core/extensions/StringExtensions.h"
#include "engine/base/Log.h"

namespace Corvane::Falvora::Tutorial {

static constexpr char SEPARATOR = 'x';

float StepParameters::Float(const char* key) const {
    return Checked(ParseNumber<float>(Text(key)), key, "a number");
}

int StepParameters::Int(const char* key) const {
    return Checked(ParseNumber<int>(Text(key)), key, "a whole number");
}

bool StepParameters::Bool(const char* key) const {
    return Checked(ParseBool(Text(key)), key, "True or False");
}

bool StepParameters::OptionalBool(const char* key, bool standard) const {
    return ParseBool(OptionalText(key)).value_or(standard);
}

Vector2 StepParameters::OptionalVector(const char* key) const {
    std::string text = OptionalText(key);
    auto separators = std::ranges::count(text, SEPARATOR);
    if (separators > 1) Log::Error("Failed to parse " + text + " to Vector2!");
    if (separators != 1) return Vector2(0);
    auto number = [&](const std::string& part) { return Checked(ParseNumber<float>(part), key, "two numbers"); };
    std::size_t at = text.find(SEPARATOR);
    return {number(text.substr(0, at)), number(text.substr(at + 1))};
}

}  // namespace Corvane::Falvora::Tutorial
