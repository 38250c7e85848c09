#include <array>
#include <fstream>
#include <regex>
#include <set>

#include "data/StaticGameData.h"
#include "data/rewards/RatityMethods.h"
#include "data/rewards/RewardTypeMethods.h"
#include "data/rooms/BattleProfile.h"
#include "engine/physics/Physics.h"
#include "engine/ui/Text.h"
#include "presentation/dolls/MothershipDollDataHolder.h"
#include "presentation/dolls/MothershipModel.h"
#include "tests/server/GameRun.h"
#include "ui/framework/QuestsMethods.h"
#include "ui/framework/ShopViewSettings.h"

namespace Corvane::Falvora {
namespace {

/// The game with all that the real server has told it.
class ContentAssets : public Server::ServerTest {
protected:
    void SetUp() override {
        Start();
        run.emplace(folder, folder, Address().gateway);
        ASSERT_TRUE(run->Frames([this] { return Get<UpgradePointsTable>().Initialized(); }));
    }
    template <class T>
    T& Get() {
        return run->Get<T>();
    }

    /// All values of that name in the server's files, for what it tells only when the time has come.
    static std::vector<Server::Json> AllNamed(const std::string& name) {
        std::vector<Server::Json> found;
        std::function<void(const Server::Json&)> search = [&](const Server::Json& node) {
            if (node.contains(name)) found.push_back(node[name]);
            if (node.is_structured()) std::for_each(node.begin(), node.end(), search);
        };
        for (auto& file : std::filesystem::directory_iterator("server/data"))
            search(Server::Json::parse(std::ifstream(file.path())));
        EXPECT_FALSE(found.empty()) << name;
        return found;
    }

    void ExpectFile(const std::string& path) { EXPECT_TRUE(run->game.assets.Has(path)) << path; }
    void ExpectTerm(const std::string& term) { EXPECT_TRUE(run->game.texts.Find(term)) << term; }
    static void ExpectPicture(const SpriteRef& picture, const std::string& of) {
        EXPECT_TRUE(picture && picture->name != ShopViewSettings::PLACEHOLDER_NAME) << "no picture of " << of;
    }
    /// What it lacks stands in the log.
    void ExpectReward(const Reward& reward) {
        using namespace RewardTypeMethods;
        auto& tables = Get<TablesManager>();
        auto& view = Get<ShopViewSettings>();
        std::string name = GetLocalizedName(reward.RewardType, reward.TypeValue(), tables);
        ExpectPicture(GetIcon(reward.RewardType, reward.TypeValue(), view, tables), name);
        if (reward.RewardType == RewardType::RewardMultiply) return;
        EXPECT_NE(GetHintTitle(reward, tables), "") << name;
        EXPECT_NE(GetHintText(ChestReward{reward}, tables), "") << name;
        if (reward.RewardType == RewardType::QuestPoints) return;
        ExpectPicture(GetSpecialIcon(reward.RewardType, reward.TypeValue(), view, tables), name);
    }
    void ExpectItem(const BaseStaticData& item) {
        Reward reward(RewardType::Item, 1);
        reward.ItemData.emplace(item.Key);
        ExpectReward(reward);
        EXPECT_NE(RatityMethods::GetLocalizedString(item.Rarity), "");
        for (auto& [group, id] : item.ParameterGroupIds) {
            ExpectPicture(Get<ShopViewSettings>().GetShopIcon(group), group);
            ExpectTerm("Upgrades" + group);
        }
    }

    std::optional<Server::GameRun> run;
};

/// A ship can't be sunk before its last gun has been shot.
TEST_F(ContentAssets, GunsOfAShipStandInTheOpen) {
    constexpr float Height = 1, Reach = 5;  // m over its mount point, and around it
    for (auto model : EnumValues<MothershipModel>()) {
        const Vector3 sky(1000 * float(model), 5000, 0);  // out of the others' hulls
        const std::string path = "Dolls/Carriers/" + EnumToText(model);
        SceneObject& ship = run->game.world.Instantiate(*run->game.assets.Load<Template>(path), {.local = Pose{sky}});
        for (const ItemSlot& slot : ship.Get<MothershipDollDataHolder>()->Slots()) {
            const Vector3 gun = slot.MountPoints().at(0)->Position() + Height * Axis::Up;
            std::array<Collider*, 1> hull;
            EXPECT_EQ(Physics::OverlapSphere(gun, Reach, hull), 0) << path << ", slot " << slot.SlotId();
        }
    }
}

/// They are one item, and so all of them look like the one that is loaded first.
TEST(MapAssets, TheMothershipsOfAMapAreOfOneModel) {
    static const std::regex named(R"re(mothershipModel="(\w+)")re");
    for (auto& map : std::filesystem::directory_iterator("assets/Scenes/Maps")) {
        std::ifstream file(map.path());
        const std::string text(std::istreambuf_iterator<char>(file), {});
        std::set<std::string> models;
        for (std::sregex_iterator found(text.begin(), text.end(), named), end; found != end; ++found)
            models.insert(found->str(1));
        EXPECT_EQ(models.size(), 1u) << map.path();
    }
}

TEST_F(ContentAssets, WhateverTheServerNamesHasItsModelPictureAndText) {
    auto& data = Get<IStaticDataAccessor>();
    auto& view = Get<ShopViewSettings>();
    LogCapture log;

    for (auto& [key, aircraft] : data.Planes()) {
        ExpectItem(*aircraft);
        ExpectFile("Dolls/Planes/" + aircraft->PrefabName);
        ExpectTerm("Items/" + aircraft->PrefabName + "ShortDesc");
        ExpectTerm(aircraft->RoleKey);
    }
    for (auto& [key, weapon] : data.Weapons()) {
        ExpectItem(*weapon);
        ExpectFile("Dolls/Weapons/" + weapon->PrefabName);
        if (weapon->Type != WeaponType::Cannon) ExpectFile("Dolls/Projectile/" + weapon->PrefabName + "_Projectile");
        ExpectTerm("Items/" + weapon->PrefabName + "ShortDesc");
    }
    for (auto& [key, cosmetic] : data.Cosmetics()) {
        ExpectItem(*cosmetic);
        if (cosmetic->Type == CosmeticsType::PlaneSkin) ExpectFile("Skins/" + cosmetic->PrefabName);
        EXPECT_NE(CosmeticsTypeMethods::GetLocalize(cosmetic->Type), "");
    }
    for (auto& [key, gun] : data.Structures()) ExpectFile("Dolls/Structures/" + gun->PrefabName);
    for (auto& [key, gun] : data.AirDefence()) ExpectFile("Dolls/AirDefence/" + gun->PrefabName);
    for (auto& [key, ship] : data.Motherships()) ExpectFile("Dolls/Carriers/" + ship->PrefabName);
    for (auto model : EnumValues<MothershipModel>()) ExpectFile("Dolls/Carriers/" + EnumToText(model));
    for (FlagId flag : EnumValues<FlagId>()) ExpectPicture(view.GetFlag(EnumToText(flag)), EnumToText(flag));

    // Rewards. Other items than those above can't be shown as one.
    std::set<std::string> winnable;
    for (auto& [key, aircraft] : data.Planes()) {
        winnable.insert(aircraft->Name);
        ExpectPicture(view.GetShopIcon("event_" + aircraft->PrefabName), aircraft->Name + " on the wheel");
    }
    for (auto& [key, weapon] : data.Weapons()) winnable.insert(weapon->Name);
    for (auto& [key, cosmetic] : data.Cosmetics()) winnable.insert(cosmetic->Name);
    for (std::string item : AllNamed("item")) EXPECT_TRUE(winnable.contains(item)) << item;
    for (RewardType type : {RewardType::Soft, RewardType::Hard, RewardType::Experience, RewardType::EventPoints,
                            RewardType::QuestPoints, RewardType::RewardMultiply}) {
        ExpectReward({type, 1});
    }
    for (auto& chest : data.GameData()->ChestTemplates) {
        ExpectReward({RewardType::Chest, 1, chest->Key});
        ExpectFile("Dolls/Chests/" + Get<ChestsTable>().GetChest(chest->Key).ResourcesName());
    }
    for (auto& [key, points] : data.UpgradePoints()) {
        Reward reward(RewardType::UpgradePoints, 1, key);
        ExpectReward(reward);
        EXPECT_TRUE(RewardTypeMethods::LoadUpgradePointsDoll(reward, Get<TablesManager>())) << points->Name;
        ExpectPicture(view.GetUpgradePointsCurrencyIcon(points->Name), points->Name + " as a currency");
        ExpectPicture(view.GetUpgradePointsOfferIcon(points->Name, 0), points->Name + " in the bank");
    }

    EXPECT_FALSE(data.InAppOffers().empty());
    for (auto& offer : data.InAppOffers()) {
        bool isSpecial = offer->Type == InAppType::Offer;
        ExpectTerm((isSpecial ? "Offers/Name_" : "Offers/") + offer->InappId);
        if (!isSpecial) ExpectPicture(view.GetOfferIcon(offer->InappId), offer->InappId);
    }
    for (auto& tasks : AllNamed("tasks"))
        for (auto& task : tasks) EXPECT_NE(QuestsMethods::GetTaskText(task["name"], task["goal"]), "") << task;

    for (auto& [key, map] : data.GameData()->MapTemplates) {
        ExpectFile("Scenes/Maps/" + map.Name);
        ExpectTerm("Maps/" + map.Name);
    }
    for (auto& mode : data.GameData()->GameModesSettings)
        for (const char* end : {"", "Desc"}) ExpectTerm("GameModes/" + EnumToText(mode.GameMode) + end);
    for (auto& event : data.GameData()->BattleEventsTemplates) {
        if (!BattleEventExtension::IsViewable(event.BattleEvent)) continue;
        std::string badge = EnumToText(event.BattleEvent);
        ExpectPicture(view.GetBadge(badge), badge);
        for (const char* end : {"", "Desc"}) ExpectTerm("Badges/" + badge + end);
    }

    for (auto& line : log.Lines()) ADD_FAILURE() << line.text;
}

TEST_F(ContentAssets, EveryQuestFitsItsNotice) {
    auto& notice = run->game.world.Instantiate<Kite::Rect>(
        *run->game.assets.Load<Kite::Template>("ui/popups/UIPopupQuestNotification"));
    auto* text = notice.Object().FindBelow("Description")->Get<Kite::Text>();
    for (const std::string& code : run->game.texts.LanguageCodes()) {
        run->game.texts.SetCurrentLanguage(run->game.texts.LanguageName(code));
        for (auto& tasks : AllNamed("tasks")) {
            for (auto& task : tasks) {
                text->SetText(QuestsMethods::GetTaskText(task["name"], task["goal"]));
                EXPECT_LE(text->LettersBox().Width(), text->GetRect().LocalBox().Width()) << text->GetText();
            }
        }
    }
}

}  // namespace
}  // namespace Corvane::Falvora
