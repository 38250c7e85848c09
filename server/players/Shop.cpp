#include "server/players/Shop.h"

#include <algorithm>
#include <chrono>
#include <cstdio>

#include "server/players/Hangar.h"
#include "server/players/Quests.h"
#include "server/players/Rewards.h"

namespace Corvane::Falvora::Server {
namespace {

constexpr int MostPointsAtOnce = 100000;
constexpr int NewNameService = 3;

void Pay(Player& player, Currency currency, std::int64_t price) {
    int& balance = currency == Currency::Hard ? player.hard : player.soft;
    if (price > balance) throw Refusal(VessikError::CannotPurchase, "Not enough money");
    balance -= int(price);
}

const Offer& ExpectOffer(const Turn& turn, int key) {
    const auto found = turn.content.offers.find(key);
    if (found == turn.content.offers.end())
        throw Refusal(VessikError::CannotPurchase, "There is no offer " + std::to_string(key));
    const Offer& offer = found->second;
    if (turn.player.level < offer.level)
        throw Refusal(VessikError::CannotPurchase, "You need level " + std::to_string(offer.level));
    return offer;
}

/// Its lesson is completed with it: a game that ends before it can say so must not ask for the same purchase again.
/// False if he has bought it before: then the answer was lost with the line, and the lesson still waits for one.
bool UseUpTutorialOffer(Player& player, const Offer& offer) {
    if (Lesson{player.tutorialStep, player.progressMarker} > *offer.lesson)
        throw Refusal(VessikError::CannotPurchase, "This offer is over");
    player.tutorialStep = offer.lesson->id;
    player.progressMarker = offer.lesson->step;
    return player.tutorialOffers.insert(offer.key).second;
}

int FindNewest(const Player& player, int key) {
    int newest = 0;
    for (const auto& [id, item] : player.items)
        if (item.key == key) newest = std::max(newest, id);
    return newest;
}

/// Who bought his in another order may be offered a kit that he has. All are alike, so he gets one that he lacks.
int KitFor(const Turn& turn, int offered) {
    const auto isHis = [&turn](int kit) { return turn.player.Owns(kit); };
    if (!isHis(offered)) return offered;
    const std::vector<int> kits = turn.content.KitsOnSale();
    const auto owned = std::size_t(std::ranges::count_if(kits, isHis));
    if (owned == kits.size() || kits[owned] != offered)
        throw Refusal(VessikError::CannotPurchase, "You have this kit already");
    return *std::ranges::find_if_not(kits, isHis);
}

int BuyItem(Turn& turn, const Offer& offer, int aircraftId) {
    const bool isKit = turn.content.ItemOf(offer.sells).group == ItemGroup::KITS_KEY;
    const int sold = isKit ? KitFor(turn, offer.sells) : offer.sells;
    if (aircraftId != 0) {
        const OwnedItem* aircraft = turn.player.FindItem(aircraftId);
        if (!aircraft) throw Refusal(VessikError::CannotSaveItemBeacuseYouHaveNotThis, "You don't own this aircraft");
        if (!HasSlotFor(turn.content.ItemOf(aircraft->key), offer.sells))
            throw Refusal(VessikError::CannotPurchase, "The item doesn't fit this aircraft");
    }
    return AddBundle(turn, turn.content.bundles.at(sold), aircraftId);
}

/// Takes the money and hands over what it was for. Gives the id of the new item, if it is one.
int Sell(Turn& turn, const Offer& offer, int meta) {
    Player& player = turn.player;
    const bool byCount = offer.kind == Offer::Kind::UpgradePoints;
    if (byCount && (meta < 0 || meta > MostPointsAtOnce))
        throw Refusal(VessikError::CannotPurchase, "Nobody sells so many");
    const int count = byCount && meta > 0 ? meta : 1;
    Pay(player, offer.currency, std::int64_t{offer.price} * count);

    switch (offer.kind) {
        case Offer::Kind::Item:
            return BuyItem(turn, offer, meta);
        case Offer::Kind::Chest:
            player.chests.push_back(offer.sells);
            break;
        case Offer::Kind::UpgradePoints:
            Credit(player.upgradePoints[offer.sells], count);
            break;
        case Offer::Kind::EventPoints:
            Credit(player.eventPoints, offer.amount);
            break;
        case Offer::Kind::Service:
            ++(offer.sells == NewNameService ? player.renames : player.recolors);
            break;
    }
    return 0;
}

/// What he has isn't offered.
bool IsMadeTo(const Turn& turn, const SpecialOffer& offer) {
    const Player& player = turn.player;
    return player.level >= offer.level && !player.boughtOffers.contains(offer.key) &&
           std::ranges::none_of(offer.rewards, [&turn](const Json& reward) { return HasAlready(turn, reward); });
}

/// A weapon that none of his aircraft carries he would find nowhere in his hangar.
bool IsOfUse(const Turn& turn, const Json& reward) {
    if (reward["reward_type"] != RewardType::Item) return true;
    const int key = reward["meta"]["item_object_key"];
    return !ItemGroup::IsWeapon(turn.content.ItemOf(key).group) ||
           std::ranges::any_of(turn.player.items, [&](const auto& entry) {
               return HasSlotFor(turn.content.ItemOf(entry.second.key), key);
           });
}

/// If there are fewer than before, he has got elsewhere what one of them sells, and the hub has to hear of it.
std::ptrdiff_t CountOffers(const Turn& turn) {
    return std::ranges::count_if(turn.content.specialOffers,
                                 [&turn](const SpecialOffer& offer) { return IsMadeTo(turn, offer); });
}

/// From chests and the wheel comes what he hasn't got yet. Only who has all of it gets gold for a second one, and is
/// told so.
Json GrantOneOf(Turn& turn, const std::vector<Json>& chances) {
    const auto offers = CountOffers(turn);
    std::vector<Json> fresh = chances;
    std::erase_if(fresh, [&turn](const Json& chance) { return HasAlready(turn, chance); });
    Json won = turn.Draw(fresh.empty() ? chances : fresh);
    if (fresh.empty()) won["compensation_hard"] = turn.content.duplicateHard;
    Grant(turn, won);
    if (CountOffers(turn) < offers) Shop::TellPersonalOffers(turn);
    return won;
}

void TellContents(Turn& turn, const Chest& chest) {
    const Json won = GrantOneOf(turn, chest.contents);
    AdvanceQuests(turn, chest.name == "TutorialChest" ? "OpenStandartChest" : "Open" + chest.name);
    turn.Tell("OpenChest", won);
    turn.TellProfile();
}

/// Nothing for a product that the catalogue lacks, or that isn't offered to him unless it is his already. A special
/// offer ends with its purchase.
std::vector<Json> TakeProduct(Turn& turn, const std::string& product, bool isHis) {
    static const std::map<int, RewardType> packs = {
        {0, RewardType::Hard}, {1, RewardType::Soft}, {8, RewardType::EventPoints}};
    for (const Json& entry : turn.content.answers.payment) {
        if (entry["item_id"] != product) continue;
        const int value = entry["value"];
        if (const auto pack = packs.find(entry["type"].get<int>()); pack != packs.end())
            return {Json{{"reward_type", pack->second}, {"value", value}, {"count", 1}}};
        const SpecialOffer& offer = *std::ranges::find(turn.content.specialOffers, value, &SpecialOffer::key);
        if (isHis) return offer.rewards;
        if (!IsMadeTo(turn, offer)) return {};
        turn.player.boughtOffers.insert(value);
        return offer.rewards;
    }
    return {};
}

std::string DateText(std::int64_t day) {
    const std::chrono::year_month_day date{std::chrono::sys_days(std::chrono::days(day))};
    char text[32];
    std::snprintf(text, sizeof text, "%04d-%02u-%02uT00:00:00Z", int(date.year()), static_cast<unsigned>(date.month()),
                  static_cast<unsigned>(date.day()));
    return text;
}

}  // namespace

void Shop::Buy(Turn& turn, int key, int meta) {
    const Offer& offer = ExpectOffer(turn, key);
    const auto specialOffers = CountOffers(turn);
    const bool isNew = !offer.lesson || UseUpTutorialOffer(turn.player, offer);
    const int created = isNew ? Sell(turn, offer, meta) : FindNewest(turn.player, offer.sells);
    // Whoever hears of the purchase looks for its item in the profile.
    turn.TellProfile();
    turn.Tell("ShopPurchase", {{"key", offer.key},
                               {"price", offer.price},
                               {"price_type", offer.currency},
                               {"item_key", offer.sells},
                               {"opt_value", offer.amount},
                               {"required_key", 0},
                               {"created_item_id", created}});
    if (CountOffers(turn) < specialOffers) TellPersonalOffers(turn);
}

void Shop::Redeem(Turn& turn, const std::string& receipt, const std::string& product, bool wasRedeemed) {
    constexpr std::size_t longestReceipt = 64;
    if (receipt.empty() || receipt.size() > longestReceipt)
        throw Refusal(VessikError::InvalidMessageFormat, "This is no receipt");
    Player& player = turn.player;
    const auto rewards = TakeProduct(turn, product, wasRedeemed);
    if (!rewards.empty() && !wasRedeemed) {
        player.receipts.insert(receipt);
        player.lastPayment = turn.now;
        Grant(turn, rewards);
        AdvanceQuests(turn, "BuyBank");
    }
    // Also once more: who shows a receipt again hasn't heard the answer, and would think that he has paid for nothing.
    if (!rewards.empty()) {
        TellRewards(turn, RewardSource::Inapp, rewards);
        turn.TellProfile();
    }
    turn.Tell("InappReceipt", {{"receipt", receipt}, {"granted", wasRedeemed || !rewards.empty()}});
}

void Shop::TellPersonalOffers(Turn& turn) {
    constexpr int announcedFromLevel = 5;  // the client then greets the player with them
    const bool isSilent = !turn.content.greets && turn.player.level >= announcedFromLevel;
    Json offers = Json::array();
    for (const SpecialOffer& offer : turn.content.specialOffers) {
        const bool isOfUse =
            std::ranges::all_of(offer.rewards, [&turn](const Json& reward) { return IsOfUse(turn, reward); });
        if (isSilent || !isOfUse || !IsMadeTo(turn, offer)) continue;
        offers.push_back(
            {{"key", offer.key}, {"reward", offer.rewards}, {"exp_date", (DayOf(turn.now) + 1) * SecondsPerDay}});
    }
    turn.Tell("PersonalOffers", offers);
}

void Chests::Open(Turn& turn, int index, int list) {
    constexpr int unlimited = 0;
    std::vector<int>& chests = turn.player.chests;
    if (list != unlimited || index < 0 || index >= int(chests.size())) {
        throw Refusal(VessikError::CanNotOpenChest, "There is no such chest");
    }
    const Chest& chest = turn.content.chests.at(chests[std::size_t(index)]);
    chests.erase(chests.begin() + index);
    TellContents(turn, chest);
}

void Chests::OpenFree(Turn& turn, int type) {
    constexpr int daily = 0;
    if (type != daily || turn.now < turn.player.freeChestAt)
        throw Refusal(VessikError::CanNotOpenChest, "The free chest isn't ready");
    turn.player.freeChestAt = turn.now + turn.content.freeChestHours * 3600;
    TellContents(turn, turn.content.chests.at(turn.content.freeChest));
}

bool Roulette::IsRunning(const Content& content, std::int64_t now) {
    const std::int64_t day = DayOf(now) - content.event.firstDay;
    return day >= 0 && day % content.event.everyDays < content.event.lastsDays;
}

void Roulette::TellPeriod(Turn& turn) {
    if (!IsRunning(turn.content, turn.now)) return;
    const SeasonalEvent& event = turn.content.event;
    const std::int64_t today = DayOf(turn.now);
    const std::int64_t start = today - (today - event.firstDay) % event.everyDays;
    // The client announces every name once, and no event that has none.
    turn.Tell("ActiveGamePeriod", {{"start_date", DateText(start)},
                                   {"end_date", DateText(start + event.lastsDays)},
                                   {"name", IsGreeted(turn) ? event.name + std::to_string(start) : ""}});
}

void Roulette::TellItems(Turn& turn) {
    TellPeriod(turn);
    turn.Tell("RouletteItems", {{"items", turn.content.event.wheel}, {"price", turn.content.event.spinPrice}});
}

void Roulette::Roll(Turn& turn) {
    const SeasonalEvent& event = turn.content.event;
    if (!IsRunning(turn.content, turn.now)) throw Refusal(VessikError::CannotPurchase, "No event runs");
    if (turn.player.eventPoints < event.spinPrice)
        throw Refusal(VessikError::CannotPurchase, "Not enough event points");
    turn.player.eventPoints -= event.spinPrice;
    turn.Tell("RouletteRoll", GrantOneOf(turn, event.wheel));
    turn.TellProfile();
}

}  // namespace Corvane::Falvora::Server
