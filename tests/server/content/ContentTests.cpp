#include <algorithm>
#include <fstream>
#include <limits>
#include <set>

#include "data/quests/Quest.h"
#include "engine/base/DateTime.h"
#include "engine/platform/DesktopPlatform.h"
#include "engine/scene/Assets.h"
#include "server/content/Content.h"
#include "server/content/Field.h"
#include "server/players/Rewards.h"
#include "tests/InTimeZone.h"
#include "tests/TemporaryFolder.h"

namespace Corvane::Falvora::Server {

static const std::filesystem::path AuthoredContent = "server/data";

TEST(Content, SoonGivesANewPlayerSomethingToBuyAndMoreToPlay) {
    using enum BattleEvent;
    const Content content = Content::Load(AuthoredContent);
    Random random;
    Turn turn({}, {}, content, random, 0);
    Player& player = turn.player;
    player.soft = content.newPlayer.soft;
    std::set<int> owned{content.newPlayer.aircraft};
    for (const auto& [slot, weapon] : content.newPlayer.weapons) owned.insert(weapon);
    for (const auto& [key, offer] : content.offers) {
        if (!offer.lesson) continue;
        player.soft -= offer.price;
        owned.insert(offer.sells);
    }

    // He wins every second battle, shoots down two in each, and takes nothing from quests, gifts or adverts.
    int battles = 0;
    const auto fightUntil = [&](int last) {
        for (; battles < last; ++battles)
            for (auto event : {battles % 2 ? StandartTeamDeathMatchWin : StandartTeamDeathMatchLose, Kill, Kill})
                Grant(turn, content.eventRewards.at(event));
        LevelReward::Collect(turn);
    };
    const auto canBuyNew = [&](auto isWanted) {
        return std::ranges::any_of(content.offers, [&](const auto& entry) {
            const Offer& offer = entry.second;
            return offer.kind == Offer::Kind::Item && !owned.contains(offer.sells) && offer.level <= player.level &&
                   offer.currency == Currency::Soft && offer.price <= player.soft &&
                   isWanted(content.ItemOf(offer.sells).group);
        });
    };
    const auto isAircraft = [](int group) { return group == ItemGroup::PLANES_KEY; };

    fightUntil(2);
    EXPECT_FALSE(canBuyNew(isAircraft)) << "something is left to fly for";
    fightUntil(3);
    EXPECT_TRUE(canBuyNew(ItemGroup::IsWeapon));
    fightUntil(5);
    EXPECT_TRUE(canBuyNew(isAircraft));
    fightUntil(13);
    for (const Mode& mode : content.modes) EXPECT_LE(mode.level, player.level) << Kite::EnumToText(mode.type);
}

/// What things cost apart: in the shop, its gold and credits at the price of their smallest packs.
class PriceList {
public:
    explicit PriceList(const Content& content) : _content(content) {
        _settings = Kite::Assets("assets").Load<Kite::PlatformSettings>("settings/Platform");
        for (const Json& pack : content.answers.payment) {
            const double one = Dollars(pack["item_id"]) / pack["value"].get<int>();
            if (pack["type"] == 0) _gold = std::max(_gold, one);
            if (pack["type"] == 1) _credit = std::max(_credit, one);
        }
    }

    double Dollars(const std::string& product) const {
        return std::ranges::find(_settings->products, product, &Kite::PlatformSettings::Product::id)->price;
    }
    double Of(const Offer& offer) const { return offer.price * (offer.currency == Currency::Hard ? _gold : _credit); }
    double Of(const Json& reward) const {
        const int value = reward["value"], count = reward["count"];
        switch (reward["reward_type"].get<RewardType>()) {
            case RewardType::Soft:
                return value * _credit;
            case RewardType::Hard:
                return value * _gold;
            case RewardType::EventPoints:
                return value * Cheapest(Offer::Kind::EventPoints, 0);
            case RewardType::UpgradePoints:
                return count * Cheapest(Offer::Kind::UpgradePoints, value);
            case RewardType::Chest:
                return count * Cheapest(Offer::Kind::Chest, value);
            case RewardType::Item:
                return count * Cheapest(Offer::Kind::Item, reward["meta"]["item_object_key"]);
            default:
                return 0;
        }
    }

private:
    double Cheapest(Offer::Kind kind, int sells) const {
        double price = std::numeric_limits<double>::infinity();
        for (const auto& [key, offer] : _content.offers)
            if (offer.kind == kind && offer.sells == sells && !offer.lesson)
                price = std::min(price, Of(offer) / offer.amount);
        EXPECT_LT(price, 1000) << "nobody sells " << sells;
        return price;
    }

    const Content& _content;
    std::shared_ptr<Kite::PlatformSettings> _settings;
    double _gold = 0, _credit = 0;
};

TEST(Content, WhatIsOfferedTogetherCostsLessThanApart) {
    const Content content = Content::Load(AuthoredContent);
    const PriceList apart(content);
    static const std::map<int, RewardType> packs = {
        {0, RewardType::Hard}, {1, RewardType::Soft}, {8, RewardType::EventPoints}};
    for (const Json& product : content.answers.payment) {
        const std::string name = product["item_id"];
        const int value = product["value"], discount = product["discount"];
        std::vector<Json> things;
        if (const auto pack = packs.find(product["type"].get<int>()); pack != packs.end()) {
            things.push_back({{"reward_type", pack->second}, {"value", value}, {"count", 1}});
        } else {
            things = std::ranges::find(content.specialOffers, value, &SpecialOffer::key)->rewards;
            EXPECT_GT(discount, 0) << name;
        }
        double worth = 0;
        for (const Json& thing : things) worth += apart.Of(thing);
        EXPECT_LE(apart.Dollars(name), worth * (100 - discount) / 100 + 0.001)
            << name << " promises " << discount << " %";
    }
    for (const auto& [key, offer] : content.offers) {
        if (offer.kind != Offer::Kind::Chest) continue;
        double worth = 0;
        for (const Json& thing : content.chests.at(offer.sells).contents)
            worth += apart.Of(thing) * thing["probability"].get<double>() / 100;
        EXPECT_LT(apart.Of(offer), worth) << content.chests.at(offer.sells).name;
    }
}

TEST(Content, AWeaponForRealMoneyFitsAnAircraftThatHeCanBuyByThen) {
    const Content content = Content::Load(AuthoredContent);
    for (const SpecialOffer& special : content.specialOffers) {
        const auto carries = [&](int weapon) {
            return std::ranges::any_of(content.offers, [&](const auto& entry) {
                const Offer& offer = entry.second;
                return offer.kind == Offer::Kind::Item && offer.level <= special.level &&
                       std::ranges::any_of(content.ItemOf(offer.sells).slots, [weapon](const Slot& slot) {
                           return std::ranges::count(slot.accepts, weapon) > 0;
                       });
            });
        };
        for (const Json& reward : special.rewards) {
            if (reward["reward_type"] != RewardType::Item) continue;
            const Item& item = content.ItemOf(reward["meta"]["item_object_key"]);
            EXPECT_TRUE(!ItemGroup::IsWeapon(item.group) || carries(item.key)) << item.name;
        }
    }
}

TEST(Content, NewsAreOfTheSameDayInAmericaAndNewZealand) {
    const auto date = Kite::DateTime::FromUnixSeconds(double(Content::Load(AuthoredContent).news.front().date));
    for (const char* zone : {"HST10", "NZDT-13"}) {
        const Kite::InTimeZone there(zone);
        EXPECT_EQ(date.ToLocal().Day(), date.Day()) << zone;
    }
}

TEST(Content, ServerAndClientKnowTheSameTasks) {
    std::set<std::string> ofClient;
    for (const TaskType type : Kite::EnumValues<TaskType>())
        if (type != TaskType::Unknown) ofClient.insert(Kite::EnumToText(type));
    EXPECT_EQ(ofClient, std::set<std::string>(std::begin(QuestTask::Kinds), std::end(QuestTask::Kinds)));
}

/// The authored content with one change.
class EditedContent : public FolderTest {
protected:
    Content LoadWith(const char* file, const std::string& from, const char* to) {
        using enum std::filesystem::copy_options;
        std::filesystem::copy(AuthoredContent, folder, recursive | overwrite_existing);
        std::ifstream source(folder / file);
        std::string text(std::istreambuf_iterator<char>(source), {});
        const std::size_t place = text.find(from);
        EXPECT_NE(place, std::string::npos) << from;
        std::ofstream(folder / file) << text.replace(place, from.size(), to);
        return Content::Load(folder);
    }
};

TEST_F(EditedContent, PaysAsManyOfAnItemAsItSays) {
    const Content content = LoadWith("shop.json", R"({ "item": "Tether" })", R"({ "item": "Tether", "count": 3 })");
    Random random;
    Turn turn({}, {}, content, random, 0);
    for (const SpecialOffer& offer : content.specialOffers)
        if (offer.rewards.front()["count"] == 3) Grant(turn, offer.rewards);
    EXPECT_EQ(turn.player.items.size(), 3u);
}

TEST_F(EditedContent, ComplaintsNameFileAndField) {
    struct Mistake {
        const char *file, *from, *to, *complaint;
    };
    const Mistake mistakes[] = {
        {"aircraft.json", R"("Hitpoints": 1000)", R"("Hitpoints": "many")",
         "aircraft.json: aircraft[0].stats.Hitpoints: should be a number"},
        {"aircraft.json", R"("key": 1002)", R"("key": 276)",
         "aircraft.json: aircraft[1].key: is taken by another item"},
        {"aircraft.json", R"("short_name": "Finch")", R"("shortname": "Finch")",
         "aircraft.json: aircraft[0].shortname: is unknown here"},
        {"aircraft.json", R"("key": 346)", R"("key": 347000)", "key 346: has to be an aircraft"},
        {"weapons.json", R"("class": "gun")", R"("class": "gnu")", "weapons.json: classes.gnu: is missing"},
        {"weapons.json", R"("MinDamage": 15)", R"("CritcalChance": 15)",
         "weapons.json: classes.gun.stats.CritcalChance: is unknown here"},
        {"weapons.json", R"("stats": { "MinDamage": 8)", R"("stats": { "MinDamgae": 8)",
         "weapons.json: weapons[1].stats.MinDamgae: is unknown here"},
        {"weapons.json", R"("weapons": [)", R"("weapons": [,)", "weapons.json: "},
        {"upgrades.json", R"("Radar": { "RadarRange": 0.05,)", R"("Radar": {)",
         "upgrades.json: RadarRange: is in no upgrade group of Finch"},
        {"upgrades.json", R"("points": [)", R"("points": [{ "key": 3, "name": "Bombs", "groups": [18] },)",
         "upgrades.json: points[3].key: is taken by other points"},
        {"shop.json", R"("chests": [)", R"("chests": [{ "key": 5, "name": "PremiumChest" },)",
         "shop.json: chests[2].name: is taken by another chest"},
        {"battle.json", R"("PathFlight")", R"("BeginnerTdm")", "battle.json: modes[2].name: is there twice"},
        {"shop.json", R"("chance": 30)", R"("chance": 31)",
         "shop.json: chests[0].contents: has chances that don't add up to 100"},
        {"battle.json", R"({ "name": "Death" },)", "", "battle.json: events: lack Death"},
        {"battle.json", R"({ "soft": 50,)", R"({ "chest": "StandartChest",)",
         "battle.json: events[1].reward: should be currencies and experience alone"},
        {"battle.json", R"("BeginnerTdm", "level": 1)", R"("BeginnerTdm", "level": 2)",
         "battle.json: modes: lack one for players of level 1"},
        {"progress.json", R"({ "soft": 800 })", R"({ "soft": 800, "hard": 5 })",
         "progress.json: daily[0]: should reward one thing"},
        {"progress.json", R"({ "soft": 800 })", R"({ "multiply": 50 })",
         "progress.json: daily[0].multiply: is for adverts alone"},
        {"progress.json", R"("reward": [{ "hard": 4 }])", R"("reward": [])",
         "progress.json: adverts.placements[1]: rewards nothing"},
        {"progress.json", R"("key": 3, "title")", R"("key": 1, "title")", "progress.json: news[2].key: is there twice"},
        {"progress.json", R"("key": 102)", R"("key": 101)", "progress.json: quests[0].tasks[1].key: is there twice"},
        {"progress.json", R"("name": "Weekly", "days": 7)", R"("name": "Monthly", "days": 28)",
         "progress.json: quests[1].name: should be Daily or Weekly, each once"},
        {"progress.json", R"("name": "Weekly", "days": 7)", R"("name": "Daily", "days": 2)",
         "progress.json: quests[1].name: should be Daily or Weekly, each once"},
        {"progress.json", R"("steps": [{ "soft": 500 },)",
         R"("steps": [{ "soft": 1 }, { "soft": 2 }, { "soft": 3 }, { "soft": 500 },)",
         "progress.json: quests[0].steps: should have 5 entries at most"},
        {"progress.json", R"({ "chance": 24, "soft": 600 })",
         R"({ "chance": 23, "soft": 600 }, { "chance": 1, "soft": 1 })",
         "progress.json: event.wheel: should have 10 entries at most"},
        {"shop.json", R"("reward": [{ "item": "Needle" }])", R"("rewards": [{ "item": "Needle" }])",
         "shop.json: special_offers[1]: sells nothing"},
        {"shop.json", R"("product": "gold_2")", R"("product": "gold_1")", "shop.json: bank[1].product: is there twice"},
        {"shop.json", R"("product": "gold_2")", R"("product": "gold 2")",
         "shop.json: bank[1].product: should be one word"},
        {"shop.json", R"("key": 60002)", R"("key": 60001)", "shop.json: key 60001: is taken by another offer"},
        {"shop.json", R"("sells": "Anvil")", R"("sells": "Kit 1")",
         "shop.json: tutorial_offers: leave no kit for the first aircraft"},
        {"battle.json", R"("maps": [1,)", R"("maps": [99,)", "battle.json: modes[0].maps[0]: is no map"},
        {"battle.json", R"("name": "Kill", "reward")", R"("name": "Kill", "rewards")",
         "battle.json: events[10].rewards: is unknown here"},
        {"equipment.json", R"("kind": "label", "price")", R"("kind": "label", "prize")",
         "equipment.json: cosmetics[0].prize: is unknown here"},
        {"progress.json", R"("score": 15, "reward")", R"("score": 15, "rewards")",
         "progress.json: quests[0].tasks[1].rewards: is unknown here"},
        {"progress.json", R"("forced")", R"("force")", "progress.json: news[0].force: is unknown here"},
        {"shop.json", R"("amount": 550, "discount")", R"("amount": 550, "dicsount")",
         "shop.json: bank[1].dicsount: is unknown here"},
        {"game.json", R"("Cannon": "Hail 20")", R"("Cannon": "Spark")",
         "game.json: new_player.aircraft.slots.Cannon: doesn't fit this slot"},
        {"game.json", R"("kits": ["Kit 1", "Kit 2"])", R"("kits": ["Kit 3"])",
         "game.json: new_player.kits: should be the first kits on sale"},
    };
    for (const Mistake& mistake : mistakes) {
        try {
            LoadWith(mistake.file, mistake.from, mistake.to);
            ADD_FAILURE() << "Nobody complained about " << mistake.to;
        } catch (const ContentError& error) {
            EXPECT_NE(std::string(error.what()).find(mistake.complaint), std::string::npos) << error.what();
        }
    }
}

}  // namespace Corvane::Falvora::Server
