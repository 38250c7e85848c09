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

std::string Utility::FormatDecimal(float value, std::string_view format) {
    std::string text = FormatNumber(value, format);
    const std::string* mark = Localization::Current().Find("Hud/DecimalMark");
    if (const size_t point = text.find('.'); mark && point != std::string::npos) text.replace(point, 1, *mark);
    return text;
}

std::string Utility::GetWeaponStatString(float currentValue, float compareValue, ParameterId parameterType) {
    std::string numberFormat = ParameterIdMethods::GetFormat(parameterType);
    std::string text = FormatDecimal(currentValue, IsFractionalStat(currentValue) ? numberFormat : "f0");
    if (!ParameterIdMethods::IsWorthComparing(parameterType, currentValue, compareValue)) return text;

    const float difference = compareValue - currentValue;
    const bool isLoss = (difference < 0) != ParameterIdMethods::IsLessBetter(parameterType);
    text += difference < 0 ? " - " : " + ";
    text += isLoss ? "<color=#ff7373>" : "<color=#1de9b6>";
    // A drop is always below 1, and so keeps the parameter's decimals.
    bool isWhole = difference >= 1 && !IsFractionalStat(difference);
    return text + FormatDecimal(std::abs(difference), isWhole ? "f0" : numberFormat) + "</color>";
}

std::string Utility::KeepLeftToRight(std::string_view text) {
    constexpr std::string_view Begin = "\u2066", End = "\u2069";
    return std::string(Begin).append(text).append(End);
}

std::string Utility::InPlayersLanguage(const std::string& reason) {
    const std::string* translated = Localization::Current().Find("Reasons/" + reason);
    return translated ? *translated : reason;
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

std::string Utility::GetMissionObjectiveDescription(VessikRoomType roomType, int countToWin) {
    return FormatText(Translate(GetMissionObjectiveTermFor(roomType)), countToWin);
}

std::string Utility::GenerateUniqueIdentifier(std::string_view deviceId, const DateTime& now) {
    std::string text;
    for (char32_t codePoint : ToCodePoints(deviceId)) text += codePoint < 0x80 ? static_cast<char>(codePoint) : '?';
    text += std::to_string(now.ToLocal().Ticks());
    return ToBase64(Sha512(BytesOf(text)));
}

}  // namespace Corvane::Falvora::Utilities
