#include "data/DisplayTexts.h"

#include <cmath>

#include "data/ParameterIdMethods.h"
#include "data/items/ItemModel.h"
#include "engine/base/Crypto.h"
#include "engine/base/Text.h"
#include "engine/keeping/Localization.h"

namespace Corvane::Falvora::Utilities {

static bool IsFractionalStat(float value) {
    return value != std::trunc(value);
}

std::string Utility::GetWeaponStatString(float currentValue, float compareValue, ParameterId parameterType) {
    constexpr float SmallestDifference = 0.01f;
    std::string numberFormat = ParameterIdMethods::GetFormat(parameterType);
    std::string text = FormatNumber(currentValue, IsFractionalStat(currentValue) ? numberFormat : "f0");
    float difference = compareValue - currentValue;
    if (compareValue <= SmallestDifference || std::abs(difference) <= SmallestDifference) return text;

    text += difference < 0 ? " - <color=#ff7373>" : " + <color=#1de9b6>";
    // A drop is always below 1, and so keeps the parameter's decimals.
    bool isWhole = difference >= 1 && !IsFractionalStat(difference);
    return text + FormatNumber(std::abs(difference), isWhole ? "f0" : numberFormat) + "</color>";
}

std::string Utility::GetUpgradeLevelString(const ItemModel& item) {
    int upgradeLevel = item.UpgradeLevel();
    return upgradeLevel > 0 ? std::to_string(upgradeLevel) : "-";
}

std::string Utility::GetMissionObjectiveTermFor(VessikRoomType roomType) {
    switch (roomType) {
        case VessikRoomType::TeamDeathMatch:
        case VessikRoomType::BeginnerTdm:
        case VessikRoomType::FortressDefence:
            return "TdmTaskDescription";
        case VessikRoomType::Mothership:
            return "MothershipTaskDescription";
        case VessikRoomType::PathFlight:
            return "PathFlightTaskDescription";
        default:
            return "DmTaskDescription";
    }
}

std::string Utility::GetMissionObjectiveDescription(VessikRoomType roomType) {
    return Translate(GetMissionObjectiveTermFor(roomType));
}

std::string Utility::GenerateUniqueIdentifier(std::string_view deviceId, const DateTime& now) {
    std::string text;
    for (char32_t codePoint : ToCodePoints(deviceId)) text += codePoint < 0x80 ? static_cast<char>(codePoint) : '?';
    text += std::to_string(now.ToLocal().Ticks());
    return ToBase64(Sha512(BytesOf(text)));
}

}  // namespace Corvane::Falvora::Utilities
