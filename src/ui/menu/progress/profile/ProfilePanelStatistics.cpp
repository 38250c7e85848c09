// The figures of the profile panel.

#include <algorithm>

#include "core/scene/SceneUtility.h"
#include "data/BattleEvent.h"
#include "data/items/Aircraft.h"
#include "data/rewards/RatityMethods.h"
#include "engine/keeping/Localization.h"
#include "engine/ui/Text.h"
#include "ui/menu/progress/profile/ProfilePanel.h"
#include "ui/menu/progress/profile/ProfileStatFavoriteAircraft.h"
#include "ui/menu/progress/profile/ProfileStatLabel.h"
#include "ui/menu/progress/profile/ProfileStatRadial.h"

namespace Corvane::Falvora::UI {

static constexpr Color StandardRarityColor{1, 1, 1, 0.2f};

void ProfilePanel::SetupExperience() {
    int experience = _profile->Experience(), needed = _profile->ExpToLevel();
    _levelText->SetText(std::to_string(_profile->Level()));
    _experienceText->SetText(FormatText("{0}/{1}", experience, needed));
    Utility::SetFillerValue(*_experienceFiller, experience >= needed ? 1 : float(experience) / float(needed));
}

void ProfilePanel::SetupFavoriteAircraft() {
    std::shared_ptr<Aircraft> aircraft = _favoriteService->GetCurrentFavoriteAircraft();
    if (!aircraft) return _favoriteAircraft->SetupLabel("", 1, "", "", StandardRarityColor, nullptr, nullptr);
    Rarity rarity = aircraft->StaticData()->Rarity;
    _favoriteAircraft->SetupLabel(
        aircraft->Name(), aircraft->Tier(), aircraft->Role(), RatityMethods::GetLocalizedString(rarity),
        rarity == Rarity::Standart ? StandardRarityColor : RatityMethods::GetTextColor(rarity),
        _viewSettings->GetShopIcon(aircraft->ResourcesName()), _viewSettings->GetFlag(EnumToText(aircraft->Flag())));
}

void ProfilePanel::SetupStatistics() {
    using enum BattleEvent;
    auto count = [this](BattleEvent event) {
        const int* found = _profile->Statistics().Find(event);
        return found ? *found : 0;
    };
    int kills = count(Kill), deaths = count(Death);
    int wins = count(StandartTeamDeathMatchWin) + count(DeathMatchWin);
    int losses = count(StandartTeamDeathMatchLose) + count(DeathMatchLose);
    std::string killsName = Translate("UIStatisticsKills"), deathsName = Translate("UIStatisticsDeaths");
    std::string winsName = Translate("UIStatisticsWinsCount"), lossesName = Translate("UIStatisticsLosesCount");

    _killsRadial->Setup(killsName + " / " + deathsName, float(kills), float(deaths));
    _winsRadial->Setup(winsName + " / " + lossesName, float(wins), float(losses));
    _timeInBattle->SetupLabel(Translate("UIStatisticsTimeInGame"),
                              GetPlayTimeText(_profile->CommonStatistics().RoomPlayTimeSeconds));
    _kills->SetupLabel(killsName, kills);
    _deaths->SetupLabel(deathsName, deaths);
    _battles->SetupLabel(Translate("UIStatisticsBattlesCount"), wins + losses);
    _wins->SetupLabel(winsName, wins);
    _losses->SetupLabel(lossesName, std::max(0, losses));
    _suicides->SetupLabel(Translate("UIStatisticsSucides"), count(SelfKill));
    _missileKills->SetupLabel(Translate("UIStatisticsMissileKIlls"),
                              count(BombKill) + count(MissileKill) + count(RocketKill));
    _gunKills->SetupLabel(Translate("UIStatisticsGunKIlls"), count(CannonKill));
    _missileEvasions->SetupLabel(Translate("UIStatisticsMissileEvasions"), count(MissileAvoided));
    _aircraftCount->SetupLabel(Translate("UIStatisticsAircraftsCount"), int(_profile->Aircrafts().size()));
}

std::string ProfilePanel::GetPlayTimeText(int seconds) {
    int minutes = seconds / 60, hours = minutes / 60;
    if (hours == 0) return FormatText(Translate("TimeFormat_min"), minutes);
    return FormatText(Translate("TimeFormat_hour_min"), hours, minutes % 60);
}

}  // namespace Corvane::Falvora::UI
