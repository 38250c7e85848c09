#include "core/DisplayTexts.h"

#include <cmath>

#include "engine/base/Text.h"

namespace Corvane::Falvora::Utilities {

static bool HasFraction(float value) {
    return value != std::trunc(value);
}

std::string Utility::GetWeaponStatString(float currentValue, float compareValue, std::string_view numberFormat) {
    constexpr float SmallestDifference = 0.01f;
    std::string text = FormatNumber(currentValue, HasFraction(currentValue) ? numberFormat : "f0");
    float difference = compareValue - currentValue;
    if (compareValue <= SmallestDifference || std::abs(difference) <= SmallestDifference) return text;

    text += difference < 0 ? " - <color=#ff7373>" : " + <color=#1de9b6>";
    // A drop is always below 1, and so keeps the parameter's decimals.
    bool isWhole = difference >= 1 && !HasFraction(difference);
    return text + FormatNumber(std::abs(difference), isWhole ? "f0" : numberFormat) + "</color>";
}

std::string Utility::GetUpgradeLevelString(int upgradeLevel) {
    return upgradeLevel > 0 ? std::to_string(upgradeLevel) : "-";
}

}  // namespace Corvane::Falvora::Utilities
