/*
 * Names the slots that items may have and sorts them into groups by plain text comparison. Item
 * models ask the predicates which slots of a definition they should fill, so a slot added here is
 * passed over by them until a predicate covers it.
 */
#pragma once

#include <string_view>

#include "core/Namespaces.h"

namespace Corvane::Falvora::Model::ItemSlotIds {

inline constexpr std::string_view PLANE = "Plane";
inline constexpr std::string_view CANNON = "Cannon";
inline constexpr std::string_view SPECIAL = "Special";
inline constexpr std::string_view WEAPON_1 = "1";
inline constexpr std::string_view WEAPON_2 = "2";
inline constexpr std::string_view WEAPON_3 = "3";
inline constexpr std::string_view WEAPON_4 = "4";
inline constexpr std::string_view WEAPON_5 = "5";
inline constexpr std::string_view WEAPON_6 = "6";
inline constexpr std::string_view WEAPON_7 = "7";
inline constexpr std::string_view WEAPON_8 = "8";
inline constexpr std::string_view WEAPON_9 = "9";
inline constexpr std::string_view PLANE_SKIN = "Skin";
inline constexpr std::string_view PLANE_LABEL = "Label";
inline constexpr std::string_view ENGINE_FIRE = "Engine";
inline constexpr std::string_view ROCKET_SMOKE = "Smoke";
inline constexpr std::string_view ROCKET_TRAP = "Trap";

constexpr bool IsWeaponSlot(std::string_view slotId) {
    // The length test matters because text is compared character by character: "10" lies between
    // "1" and "9" and would pass without it. An empty id fails as well.
    return slotId == CANNON || slotId == SPECIAL || (slotId.size() == 1 && slotId >= WEAPON_1 && slotId <= WEAPON_9);
}
constexpr bool IsCosmeticSlot(std::string_view slotId) {
    return slotId == PLANE_SKIN || slotId == PLANE_LABEL || slotId == ENGINE_FIRE || slotId == ROCKET_SMOKE;
}
constexpr bool IsTrapSlot(std::string_view slotId) {
    return slotId == ROCKET_TRAP;
}
constexpr bool IsAircraftSlot(std::string_view slotId) {
    return slotId == PLANE;
}

}  // namespace Corvane::Falvora::Model::ItemSlotIds
