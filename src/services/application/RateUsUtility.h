#pragma once

#include "core/IPopups.h"
#include "data/profile/PlayerProfile.h"

namespace Corvane::Falvora {

/// When the player is asked to rate the game in the store: after his first victory, and again every three days until he
/// has chosen some stars.
namespace RateUsUtility {

bool ShouldShowRateUs(const PlayerProfile& profile);
/// Nothing unless it is time for it, or `forced`.
void TryShowRateUs(IPopups& popupsManager, const PlayerProfile& profile, Callback<> onConfirmed, Callback<> onCanceled,
                   bool forced);
void ShowRateUsByPlatform();

}  // namespace RateUsUtility
}  // namespace Corvane::Falvora
