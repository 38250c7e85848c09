#include "services/application/RateUsUtility.h"

#include "core/UiPanel.h"
#include "core/settings/PlayerPreferences.h"
#include "engine/base/Text.h"
#include "engine/keeping/Preferences.h"
#include "engine/platform/IDevice.h"
#include "engine/scene/World.h"

namespace Corvane::Falvora::RateUsUtility {

/// Whether the popup was shown so lately. A stamp that nobody can read counts as none.
static bool WasAskedWithin(TimeSpan time) {
    auto stamp = ParseNumber<int64_t>(World::Need<Preferences>().GetString(PlayerPreferences::RATE_US_TIMESTAMP));
    return stamp && DateTime::FromUnixTicks(Time::UnixTicks()) - DateTime::FromBinary(*stamp) < time;
}

bool ShouldShowRateUs(const PlayerProfile& profile) {
    if (profile.IsOfferShown || WasAskedWithin(TimeSpan::FromHours(72))) return false;
    if (World::Need<Preferences>().Has(PlayerPreferences::RATE_US_STAMP)) return false;
    const int* victories = profile.Statistics().Find(BattleEvent::StandartTeamDeathMatchWin);
    return victories && *victories > 0;
}

void TryShowRateUs(IPopups& popupsManager, const PlayerProfile& profile, Callback<> onConfirmed, Callback<> onCanceled,
                   bool forced) {
    if (!forced && !ShouldShowRateUs(profile)) return;
    popupsManager.Show(UiPanel::PopupRateUs, "", "", std::move(onConfirmed), std::move(onCanceled), "new_player");
}

void ShowRateUsByPlatform() {
    World::Need<IDevice>().OpenStorePage();
}

}  // namespace Corvane::Falvora::RateUsUtility
