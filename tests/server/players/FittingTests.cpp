#include <gtest/gtest.h>

#include <algorithm>

#include "server/players/Hangar.h"
#include "server/players/Profile.h"
#include "server/players/Quests.h"
#include "server/players/Shop.h"

namespace Corvane::Falvora::Server {

/// A player of yesterday, and the content of today.
class ChangedContent : public testing::Test {
protected:
    static constexpr int Finch = 21;

    ChangedContent() {
        AddItem(player, content.ItemOf(content.newPlayer.kits.front())).equipped = true;
        AddFirstAircraft(player, content);
    }
    const OwnedItem& Find(int key) const {
        return std::ranges::find_if(player.items, [key](const auto& entry) { return entry.second.key == key; })->second;
    }

    Content content = Content::Load("server/data");
    Player player;
};

TEST_F(ChangedContent, ANewSlotMovesNoWeapon) {
    std::vector<Slot>& slots = content.items.at(Finch).slots;
    const auto carried = [&] {
        std::map<std::string, int> weapons;
        for (std::size_t index = 0; index < slots.size(); ++index) {
            const int id = Find(Finch).slots.at(index);
            if (id != 0) weapons[slots[index].id] = player.items.at(id).key;
        }
        return weapons;
    };
    ASSERT_EQ(carried(), content.newPlayer.weapons);
    player = Player::FromText(1, player.ToText());
    slots.insert(slots.begin(), Slot{"new", {}});
    content.items.at(Finch).upgrades.emplace_back();
    FitToContent(player, content);
    EXPECT_EQ(carried(), content.newPlayer.weapons);
    EXPECT_EQ(Find(Finch).upgrades.size(), content.items.at(Finch).upgrades.size());
    const Player fitted = player;
    FitToContent(player, content);
    EXPECT_EQ(player, fitted);
}

TEST_F(ChangedContent, ANewUpgradeMovesNoLevel) {
    player.items.at(Find(Finch).id).upgrades = {3, 2, 1};
    player = Player::FromText(1, player.ToText());
    std::vector<UpgradeGroup>& upgrades = content.items.at(Finch).upgrades;
    upgrades.insert(upgrades.begin(), UpgradeGroup{"new", {}});
    FitToContent(player, content);
    EXPECT_EQ(Find(Finch).upgrades, (std::vector<int>{0, 3, 2, 1}));
}

TEST_F(ChangedContent, WhatItsAircraftNoLongerTakesIsFreeForAnother) {
    const int gun = content.newPlayer.weapons.at("Cannon"), missile = content.newPlayer.weapons.at("1");
    const Player former = player;
    std::vector<Slot>& slots = content.items.at(Finch).slots;
    for (const bool isSlotGone : {false, true}) {
        player = former;
        for (Slot& slot : slots) std::erase(slot.accepts, gun);
        if (isSlotGone) std::erase_if(slots, [](const Slot& slot) { return slot.id == "Cannon"; });
        FitToContent(player, content);
        EXPECT_EQ(Find(gun).lockedOn, 0);
        EXPECT_EQ(Find(gun).equippedIn, 0);
        EXPECT_EQ(Find(missile).lockedOn, Find(Finch).id);
    }
}

TEST_F(ChangedContent, ALevelThatIsGoneIsntAnnounced) {
    player.level = player.levelWaiting = int(content.levels.size());
    player.experience = content.levels.back().experience;
    content.levels.pop_back();
    FitToContent(player, content);
    EXPECT_EQ(player.levelWaiting, int(content.levels.size()));
    EXPECT_EQ(ProfileOf(player, content, {})["experience"], content.levels.back().experience) << "all that it takes";
}

TEST_F(ChangedContent, ALevelThatTakesLessIsFullAndNoMore) {
    int& needed = content.levels.front().experience;
    player.experience = needed - 1;
    needed /= 2;
    FitToContent(player, content);
    EXPECT_EQ(ProfileOf(player, content, {})["experience"], needed);
}

TEST_F(ChangedContent, ATaskWhoseGoalHasComeNearerIsDoneAndNoMore) {
    Random random;
    Turn turn(player, {}, content, random, 0);
    for (Quest& quest : content.quests) {
        for (QuestTask& task : quest.tasks) {
            AdvanceQuests(turn, task.name, task.goal);
            task.goal = 1;
        }
    }
    Quests::Tell(turn);
    for (const Json& quest : turn.messages.back()["data"]["quests"])
        for (const Json& task : quest["tasks"]) EXPECT_EQ(task["counter"], 1) << task["name"];
}

TEST_F(ChangedContent, ADailyRewardThatIsGoneIsntOffered) {
    player.dailyDay = int(content.daily.size());
    player.dailyWaits = true;
    content.daily.pop_back();
    FitToContent(player, content);
    EXPECT_EQ(player.dailyDay, int(content.daily.size()));
    content.daily.clear();
    FitToContent(player, content);
    EXPECT_FALSE(player.dailyWaits);
}

TEST_F(ChangedContent, ANewKeyForTheOnlyKitGroundsNobody) {
    auto kit = content.items.extract(content.newPlayer.kits.front());
    kit.key() = kit.mapped().key = 999;
    content.items.insert(std::move(kit));
    content.newPlayer.kits = {999};
    FitToContent(player, content);
    EXPECT_EQ(Find(Finch).equippedIn, Find(999).id);
    EXPECT_EQ(BattleInventoryOf(player, content).root.size(), 1u);
}

TEST_F(ChangedContent, WhoIsOfferedAKitThatHeHasGetsOneThatHeLacks) {
    constexpr int ThirdKit = 902, FourthKit = 903, ItemOffers = 10000;
    for (const int kit : {901, ThirdKit}) AddItem(player, content.ItemOf(kit));
    player.level = content.offers.at(ItemOffers + ThirdKit).level = 10;  // now it comes fourth
    player.soft = content.offers.at(ItemOffers + ThirdKit).price;
    Random random;
    Turn turn(player, {}, content, random, 0);
    Shop::Buy(turn, ItemOffers + ThirdKit, 0);
    EXPECT_TRUE(turn.player.Owns(FourthKit));
    EXPECT_EQ(turn.player.soft, 0);
}

TEST_F(ChangedContent, WhatIsGoneLeavesNobodyWithoutAnAircraft) {
    const int other = std::ranges::find_if(content.items, [](const auto& entry) {
                          return entry.second.group == ItemGroup::PLANES_KEY && entry.first != Finch;
                      })->first;
    player.chests = {-1, content.freeChest};
    content.newPlayer.aircraft = other;
    content.newPlayer.weapons.clear();
    content.items.erase(Finch);
    FitToContent(player, content);
    EXPECT_EQ(player.chests, std::vector<int>{content.freeChest});
    EXPECT_EQ(Find(other).equippedIn, player.items.begin()->first);
    EXPECT_EQ(BattleInventoryOf(player, content).root.size(), 1u);
    for (const auto& [id, item] : player.items) {
        if (ItemGroup::IsWeapon(content.ItemOf(item.key).group))
            EXPECT_EQ(std::pair(item.equippedIn, item.lockedOn), std::pair(0, 0)) << "free for another aircraft";
    }
}

}  // namespace Corvane::Falvora::Server
