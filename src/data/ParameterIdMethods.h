#pragma once

#include <string>

#include "data/definitions/ItemKinds.h"
#include "data/definitions/ParameterId.h"

/// How menus write an item's statistics.
namespace Corvane::Falvora::UI::ParameterIdMethods {

// Without a translation they give the members' names.
std::string GetLocalizedName(ParameterId type);
std::string GetLocalizedName(ParameterId type, WeaponType weaponType);
/// The unit behind the number; many have none.
std::string GetLocalizedPostfix(ParameterId type);
/// Of the number, such as "F1".
std::string GetFormat(ParameterId type);
/// Whether another item's value is there and differs by more than a trifle.
bool IsWorthComparing(ParameterId type, float value, float other);
bool IsUIShowable(ParameterId type);
/// A burden, such as the fuel that an engine takes.
bool IsLessBetter(ParameterId type);

}  // namespace Corvane::Falvora::UI::ParameterIdMethods
