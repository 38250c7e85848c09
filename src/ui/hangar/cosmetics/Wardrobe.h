#pragma once

#include "data/profile/PlayerProfile.h"

/// What the panels ask about cosmetics; the answer may be none.

namespace Corvane::Falvora::UI::Wardrobe {

/// Worn, or tried on.
inline std::shared_ptr<Cosmetic> ShownIn(const Aircraft& aircraft, const std::string& slotId) {
    const auto* content = aircraft.Cosmetics.Find(slotId);
    return content ? *content : nullptr;
}

/// The player's copy of that item.
inline std::shared_ptr<Cosmetic> FindOwned(const PlayerProfile& profile, int itemKey) {
    auto found = std::ranges::find(profile.Cosmetics(), itemKey, &Cosmetic::Key);
    return found == profile.Cosmetics().end() ? nullptr : *found;
}

}  // namespace Corvane::Falvora::UI::Wardrobe
