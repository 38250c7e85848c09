#pragma once

#include "data/rewards/Reward.h"

namespace Corvane::Falvora::Model {

/// Where the game offers an advert.
enum class AdvertisementTarget {
    MainMenu = 0,
    BattleReward = 1,
    Chests = 2,
    Weapons = 3,
    Quest = 4,
    DailyBonus = 5,
    Upgrades = 6
};

/// An advert that the player may watch for a reward of his choice.
struct AdvertisementTemplate {
    static void Describe(JsonRecord<AdvertisementTemplate>& json);

    int Id = 0;
    AdvertisementTarget Target = AdvertisementTarget::MainMenu;
    RewardList Rewards;
    int MaxViews = 0;
    int TicketPrice = 0;  // tickets for one view
    int64_t RefreshTime = 0;
};

}  // namespace Corvane::Falvora::Model
