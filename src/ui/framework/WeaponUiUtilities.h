#pragma once

#include <string_view>
#include <vector>

#include "data/items/Weapon.h"

namespace Corvane::Falvora::UI::WeaponUiUtilities {

/// Terms that describe how a weapon finds its targets, and which, in the order in which menus show them.
std::vector<std::string_view> GetTagsFor(const Weapon& weapon);

}  // namespace Corvane::Falvora::UI::WeaponUiUtilities
