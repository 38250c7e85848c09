#pragma once

#include <string>
#include <string_view>

#include "core/Namespaces.h"
#include "data/VessikRoomType.h"
#include "data/definitions/ParameterId.h"
#include "engine/base/DateTime.h"

namespace Corvane::Falvora::Model {
class ItemModel;
}

namespace Corvane::Falvora::Utilities::Utility {

/// A statistic beside the one that it is compared with: "100 + <color=#1de9b6>20</color>" for 100 against 120, or
/// the value alone if there is nothing to compare.
std::string GetWeaponStatString(float currentValue, float compareValue, ParameterId parameterType);

/// In a format such as "F1", with the decimal mark of the player's language.
std::string FormatDecimal(float value, std::string_view format);

/// Numbers with signs between them read from left to right beside Arabic words, too.
std::string KeepLeftToRight(std::string_view text);

/// What went wrong, in a server's own words or those of the game, translated where there is a text for them.
std::string InPlayersLanguage(const std::string& reason);

/// "-" where nothing is upgraded yet.
std::string GetUpgradeLevelString(const ItemModel& item);

/// What a player has to do in this mode, and how many points or gates win.
std::string GetMissionObjectiveTermFor(VessikRoomType roomType);
std::string GetMissionObjectiveDescription(VessikRoomType roomType, int countToWin);

/// Names a guest of this device, differently at every call: 88 characters that tell nothing about the device.
std::string GenerateUniqueIdentifier(std::string_view deviceId, const DateTime& now);

}  // namespace Corvane::Falvora::Utilities::Utility
