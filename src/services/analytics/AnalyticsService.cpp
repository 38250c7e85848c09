/*
 * Passes each report about the game on to the partners. The public operations turn game objects
 * into plain texts and numbers where needed and hand CallEvent a lambda, which it runs for one
 * partner after another in the order set by CreatePartners. Log lines take the same path through
 * ApplicationOnLogMessageReceived, provided they come from the thread that ran CreatePartners.
 * CallEvent catches the standard exceptions a partner throws and logs them, with a flag raised so
 * that this line doesn't come back as a new report.
 */
#include "services/analytics/AnalyticsService.h"

#include <bit>

#include "data/items/Merchandise.h"
#include "data/profile/PlayerProfile.h"
#include "data/rewards/AdvertisementTemplate.h"
#include "data/rewards/ChestRecords.h"
#include "data/rooms/BattleProfile.h"
#include "data/shop/InAppOffer.h"
#include "data/shop/SpecialOffer.h"
#include "engine/scene/World.h"
#include "services/analytics/AttributionAnalyticsPartner.h"
#include "services/analytics/EventAnalyticsPartner.h"
#include "services/analytics/SocialAnalyticsPartner.h"

namespace Corvane::Falvora::Services {

/// "Finch/Swift"
template <class List, class NameOf>
static std::string GetDataSlashedString(const List& list, NameOf nameOf) {
    // Elements are compared by address, not by value, so a slash goes before each one but the
    // first even when names repeat: two planes named Finch give "Finch/Finch". An empty list gives
    // an empty text, as the loop that calls front() doesn't run.
    std::string text;
    for (auto& element : list) {
        if (&element != &list.front()) text += "/";
        text += nameOf(element);
    }
    return text;
}

// Types that come before Item in the enum, and Miner and UpgradePoints, go by the type's own name,
// so the order of RewardType matters here. For Item the name comes from a definition of a known
// kind; whatever remains becomes "UNKNOWN".
static std::string GetChestRewardName(RewardType type, const BaseStaticData* item) {
    if (type < RewardType::Item || type == RewardType::Miner || type == RewardType::UpgradePoints)
        return EnumToText(type);
    // A dynamic_cast of a null pointer gives null, so isKnown is false without an item, and the
    // name below is read only when there is one.
    bool isKnown = dynamic_cast<const AircraftStaticData*>(item) || dynamic_cast<const WeaponStaticData*>(item) ||
                   dynamic_cast<const CosmeticsStaticData*>(item) || dynamic_cast<const TrapStaticData*>(item) ||
                   dynamic_cast<const MothershipStaticData*>(item);
    return type == RewardType::Item && isKnown ? item->Name : "UNKNOWN";
}

void AnalyticsService::CreatePartners(EventAnalyticsPartner& events, SocialAnalyticsPartner& social,
                                      AttributionAnalyticsPartner& attribution) {
    _analyticsParthers = {&events, &social, &attribution};
    for (IAnalyticsParther* partner : _analyticsParthers) partner->Initialize();

    // The calling thread becomes the one whose log lines are passed on, so this has to run on the
    // main thread. It is stored before the listening starts, because the listener compares against
    // it.
    _mainThread = std::this_thread::get_id();
    // The listener holds a pointer to this service, which must therefore stay where it is until
    // Dispose drops the listening.
    _logListening.emplace([this](const LogLine& line) { ApplicationOnLogMessageReceived(line); });
}

// The try encloses the whole loop, so a throw ends it: if the second partner fails, the first has
// the report and the third doesn't get it. Only what the lambda does is covered; texts built
// before the call are outside.
template <class Report>
void AnalyticsService::CallEvent(const Report& report) {
    // Set just before each call, so that the handler can tell who threw; typeid on the
    // dereferenced pointer gives the partner's actual class.
    IAnalyticsParther* current = nullptr;
    try {
        for (IAnalyticsParther* partner : _analyticsParthers) report(*(current = partner));
    } catch (const std::exception& error) {
        // The partner would only fail again if he were told of his own failure.
        _isReportingFailure = true;
        Log::Error("Analytic event failed: " + std::string(error.what()) + ": " + TypeName(typeid(*current)));
        _isReportingFailure = false;
    }
}

void AnalyticsService::ApplicationOnLogMessageReceived(const LogLine& line) {
    // The thread is compared first, so lines logged on other threads neither read the flag nor
    // reach a partner.
    if (std::this_thread::get_id() != _mainThread || _isReportingFailure) return;
    CallEvent([&](IAnalyticsParther& partner) { partner.ReportError(line.text, line.level); });
}

// ---- the application, its start and its device ----

void AnalyticsService::LogBeginSession() {
    CallEvent([](IAnalyticsParther& partner) { partner.LogBeginSession(); });
}

void AnalyticsService::LogEndSession() {
    CallEvent([](IAnalyticsParther& partner) { partner.LogEndSession(); });
}

void AnalyticsService::LoadingStep(Text stepName) {
    // The clock is read anew for each partner, so the times they get may differ slightly.
    CallEvent([&](IAnalyticsParther& partner) { partner.LoadingStep(stepName, Time::Now()); });
}

void AnalyticsService::LoadingError(Text stepName, Text errorDescription) {
    CallEvent([&](IAnalyticsParther& partner) { partner.LoadingError(stepName, errorDescription, Time::Now()); });
}

void AnalyticsService::ReportLoginResult(bool success) {
    CallEvent([=](IAnalyticsParther& partner) { partner.ReportLoginResult(success); });
}

void AnalyticsService::ReportProfileCreated(bool success) {
    CallEvent([=](IAnalyticsParther& partner) { partner.ReportProfileCreated(success); });
}

void AnalyticsService::ReportTechnicalParameters() {
    // CallEvent already catches a partner's failure; this try is for the device query before it.
    // The flag isn't raised for the line logged here, so on the main thread the partners do
    // receive it as an error.
    try {
        SystemInformation device = World::Need<IDevice>().Information();
        bool isLittleEndian = std::endian::native == std::endian::little;
        CallEvent([&](IAnalyticsParther& partner) { partner.ReportTechnicalParameters(device, isLittleEndian); });
    } catch (const std::exception& error) {
        Log::Error("Failed to fetch technical parameters:\r\n" + std::string(error.what()));
    }
}

// ---- the player ----

void AnalyticsService::UpdateGlobalData(const PlayerProfile& profile) {
    // Gives name and group of each experiment, such as "Shop:A/Menu:B", or an empty text without
    // experiments.
    std::string abTests = GetDataSlashedString(
        profile.Experiments(), [](const AbExperiment& experiment) { return experiment.Name + ":" + experiment.Group; });
    // Nobody has ever been told of premium time, clans and social networks here.
    CallEvent([&](IAnalyticsParther& partner) {
        partner.UpdateGlobalData(profile.Id(), profile.Level(), profile.CommonStatistics().PlayCount, 0,
                                 profile.IsPayer(), false, profile.Hard(), profile.Soft(), "", profile.Mmr(), abTests);
    });
}

void AnalyticsService::LevelUp(int level, int hardBalance, int softBalance) {
    CallEvent([=](IAnalyticsParther& partner) { partner.LevelUp(level, hardBalance, softBalance); });
}

void AnalyticsService::NickNameChanged() {
    CallEvent([](IAnalyticsParther& partner) { partner.NickNameChanged(); });
}

void AnalyticsService::SocialConnect(Text socialName, Text action) {
    CallEvent([&](IAnalyticsParther& partner) { partner.SocialConnect(socialName, action); });
}

// ---- what he gets, pays and buys ----

void AnalyticsService::ReportReward(const Reward& reward) {
    std::string source = EnumToText(reward.Source);
    // A reward in soft or hard currency or upgrade points is told twice, first as a change of that
    // balance and then through OtherRewards; other types take only the second way. A reward of 50
    // soft gives SoftCurrencyChange with 50, then OtherRewards with 50.
    if (reward.RewardType == RewardType::Soft) SoftCurrencyChange(source, reward.CountValue(), "", "", "MainMenu");
    if (reward.RewardType == RewardType::Hard) HardCurrencyChange(source, reward.CountValue(), "", "", "MainMenu");
    if (reward.RewardType == RewardType::UpgradePoints) UpgradePointsChange(source, reward.CountValue());
    OtherRewards(reward);
}

void AnalyticsService::ReportPurchase(const Merchandise<ItemModel>& merch, TableId itemTable, Text screen) {
    int price = merch.Offer->Price;
    std::string currency = EnumToText(merch.Offer->Currency);
    std::string type, name = merch.Item->Name();
    // The name starts out as the item's own. Cosmetics go by their resource name instead, and kits
    // share one fixed name, so partners can't tell one kit from another.
    switch (itemTable) {
        case TableId::Aircrafts:
            type = "aircraft";
            break;
        case TableId::Weapons:
            type = "weapon";
            break;
        case TableId::Cosmetics:
            type = "cosmetic";
            name = merch.Item->ResourcesName();
            break;
        case TableId::Kits:
            type = name = "kit";
            break;
        // Such a table gets no buy event below, but its type may still go out with the currency
        // change.
        default:
            type = EnumToText(itemTable);
    }

    if (itemTable == TableId::Aircrafts) {
        CallEvent([&](IAnalyticsParther& partner) { partner.AircraftBuy(name, price, currency); });
    } else if (itemTable == TableId::Weapons || itemTable == TableId::Cosmetics || itemTable == TableId::Kits) {
        CallEvent([&](IAnalyticsParther& partner) { partner.ItemBuy(type, name, price, currency); });
    }

    // Spending is a negative change: a weapon for 300 soft gives ItemBuy with 300 and then
    // SoftCurrencyChange with -300. An offer in another currency reports no change of either
    // balance.
    if (merch.Offer->Currency == ShopCurrency::Hard) HardCurrencyChange("buy", -price, type, name, screen);
    if (merch.Offer->Currency == ShopCurrency::Soft) SoftCurrencyChange("buy", -price, type, name, screen);
}

void AnalyticsService::HardCurrencyChange(Text action, int value, Text itemType, Text itemName, Text screen) {
    CallEvent(
        [&](IAnalyticsParther& partner) { partner.HardCurrencyChange(action, value, itemType, itemName, screen); });
}

void AnalyticsService::SoftCurrencyChange(Text action, int value, Text itemType, Text itemName, Text screen) {
    CallEvent(
        [&](IAnalyticsParther& partner) { partner.SoftCurrencyChange(action, value, itemType, itemName, screen); });
}

void AnalyticsService::UpgradePointsChange(Text action, int value) {
    CallEvent([&](IAnalyticsParther& partner) { partner.UpgradePointsChange(action, value); });
}

void AnalyticsService::OtherRewards(const Reward& reward) {
    // ItemData is checked before use; an item reward without it, like a reward of another type,
    // goes out with key 0.
    bool isItem = reward.RewardType == RewardType::Item && reward.ItemData;
    int itemKey = isItem ? reward.ItemData->ItemKey : 0;
    std::string source = EnumToText(reward.Source), type = EnumToText(reward.RewardType);
    CallEvent([&](IAnalyticsParther& partner) { partner.OtherRewards(source, type, reward.CountValue(), itemKey); });
}

void AnalyticsService::OpenChest(ChestType chestType, const Reward& reward, const BaseStaticData* item) {
    std::string name = GetChestRewardName(reward.RewardType, item);
    CallEvent([&](IAnalyticsParther& partner) {
        partner.OpenChest(chestType, reward.RewardType, name, reward.CountValue());
    });
}

void AnalyticsService::UpgradeResult(bool success, Text item, Text groupName, int targetLevel) {
    CallEvent([&](IAnalyticsParther& partner) { partner.UpgradeAttempt(success, item, groupName, targetLevel); });
}

void AnalyticsService::EquipSkin(Text skinName, Text weaponName) {
    CallEvent([&](IAnalyticsParther& partner) { partner.EquipSkin(skinName, weaponName); });
}

void AnalyticsService::InappScreenOpened(Text source, bool result) {
    CallEvent([&](IAnalyticsParther& partner) { partner.InappScreenOpened(source, result); });
}

void AnalyticsService::LogOfferAction(const SpecialOffer& offer, const InAppOffer& associatedInapp, double price,
                                      Text action) {
    // One type name per reward in the offer's order, without amounts; two rewards of one type
    // appear twice.
    std::string content = GetDataSlashedString(
        offer.Rewards, [](const std::shared_ptr<Reward>& reward) { return EnumToText(reward->RewardType); });
    int timeLeft = int(offer.ExpirationDateSeconds);
    CallEvent([&](IAnalyticsParther& partner) {
        partner.LogOfferAction(associatedInapp.InappId, price, content, timeLeft, action);
    });
}

void AnalyticsService::LogAdvertisement(const AdvertisementTemplate& advert, Text action, int ticketsLeft) {
    std::string placement = EnumToText(advert.Target);
    // An advert without rewards counts as interstitial. The ticket count is the caller's, and
    // AdvertisementService passes it before it takes off the price.
    std::string type = advert.Rewards.empty() ? "interstitial" : "rewarded";
    CallEvent([&](IAnalyticsParther& partner) {
        partner.AdvertisementWatch(placement, action, type, ticketsLeft, advert.TicketPrice);
    });
}

// ---- the tutorial ----

void AnalyticsService::TutorialPass(Text tutorialStep) {
    CallEvent([&](IAnalyticsParther& partner) { partner.TutorialPass(tutorialStep); });
}

void AnalyticsService::TutorialOver() {
    CallEvent([](IAnalyticsParther& partner) { partner.TutorialOver(); });
}

void AnalyticsService::TutorialSkip() {
    CallEvent([](IAnalyticsParther& partner) { partner.TutorialSkip(); });
}

void AnalyticsService::LogFirstBattleEvent(Text message) {
    // Shares the path of TutorialPass, so a partner can tell these events from tutorial steps only
    // by their text.
    TutorialPass(message);
}

// ---- battles ----

void AnalyticsService::LogStartMatchmaking(VessikRoomType roomType, Text location) {
    std::string type = EnumToText(roomType);
    CallEvent([&](IAnalyticsParther& partner) { partner.LogStartMatchmaking(type, location); });
}

void AnalyticsService::LogMatchmakingDone(int waitSeconds, VessikRoomType roomType, Text result) {
    std::string type = EnumToText(roomType);
    CallEvent([&](IAnalyticsParther& partner) { partner.LogMatchmakingDone(waitSeconds, type, result); });
}

// The battle's id is a text here, whereas FinishedBattle, PlayerDeath and BattlePerformance carry
// it as an int.
void AnalyticsService::LogBattleStarted(Text battleUniqueId, VessikRoomType mode, const BattleProfile& player, Text map,
                                        int joinTime) {
    std::string type = EnumToText(mode);
    // Lists the planes in the profile's order; a player without any gives an empty text.
    std::string planes =
        GetDataSlashedString(player.Aircrafts(), [](const std::shared_ptr<Aircraft>& plane) { return plane->Name(); });
    CallEvent([&](IAnalyticsParther& partner) {
        partner.LogBattleStarted(battleUniqueId, type, player.Team(), map, joinTime, planes);
    });
}

void AnalyticsService::LogFinishBattle(const FinishedBattle& battle) {
    CallEvent([&](IAnalyticsParther& partner) { partner.LogFinishBattle(battle); });
}

void AnalyticsService::LogDeath(const PlayerDeath& death) {
    CallEvent([&](IAnalyticsParther& partner) { partner.LogDeath(death); });
}

void AnalyticsService::LogBattlePerformance(const BattlePerformance& performance) {
    CallEvent([&](IAnalyticsParther& partner) { partner.LogBattlePerformance(performance); });
}

void AnalyticsService::LogUfoDown() {
    CallEvent([](IAnalyticsParther& partner) { partner.LogUfoDown(); });
}

// ---- menus and settings ----

void AnalyticsService::RateAppWindowShow(Text showReason, int rating) {
    CallEvent([&](IAnalyticsParther& partner) { partner.RateAppWindowShow(showReason, rating); });
}

void AnalyticsService::LogGyroEnabled(bool gyroEnabled) {
    CallEvent([=](IAnalyticsParther& partner) { partner.LogGyroEnabled(gyroEnabled); });
}

void AnalyticsService::LogSessionRewardTake(int duration) {
    CallEvent([=](IAnalyticsParther& partner) { partner.LogSessionRewardTake(duration); });
}

// Partners hear this as LogDailyQuestCompleted, with the arguments in the same order.
void AnalyticsService::LogQuestTaskCompleted(int key, Text name, std::int64_t timer, int task) {
    CallEvent([&](IAnalyticsParther& partner) { partner.LogDailyQuestCompleted(key, name, timer, task); });
}

void AnalyticsService::LogQuestPanelOpen() {
    CallEvent([](IAnalyticsParther& partner) { partner.LogQuestPanelOpen(); });
}

void AnalyticsService::LogRouletteOpen() {
    CallEvent([](IAnalyticsParther& partner) { partner.LogRouletteOpen(); });
}

void AnalyticsService::LogRouletteSpin() {
    CallEvent([](IAnalyticsParther& partner) { partner.LogRouletteSpin(); });
}

// The low quartile comes before the median here, while BattlePerformance lists the median first.
// All three rates are ints, so the compiler won't notice a swap.
void AnalyticsService::LogLobbyPerformance(int averageFps, int lowQuartileFps, int medianFps, float spikes) {
    CallEvent([=](IAnalyticsParther& partner) {
        partner.LogLobbyPerformance(averageFps, lowQuartileFps, medianFps, spikes);
    });
}

}  // namespace Corvane::Falvora::Services
