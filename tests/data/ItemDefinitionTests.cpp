#include "tests/data/TestItems.h"

namespace Corvane::Falvora {

namespace {

/// A weapon of that group with these upgrades.
std::shared_ptr<const WeaponStaticData> ReadWeapon(int group, const std::string& upgrades) {
    std::string item = R"({"key": 1, "name": "A", "game_model_name": "A", "level": 1, "custom_parameters": {"Speed": 5},
                           "group_key": )" +
                       std::to_string(group) + R"(, "upgrades": [)" + upgrades + "]}";
    StaticItemsData items(Json::Parse(R"({"upgrade_points": [], "items": [)" + item + "]}"));
    for (auto* list : {&items.Guns, &items.Missiles, &items.Bombs, &items.Rockets}) {
        if (!list->empty()) return list->front();
    }
    return nullptr;
}

}  // namespace

TEST(ItemDefinitions, HoldSlotsGroupsAndAValueForEachLevel) {
    TestStaticData data;
    const AircraftStaticData& finch = *data.planes.At(1);
    EXPECT_EQ(finch.SlotIds, (std::vector<std::string>{"Cannon", "Skin", "1", "Trap", "2"}));
    EXPECT_EQ(finch.Slots.At("1"), (std::vector<int>{3, 2}));
    EXPECT_TRUE(finch.Slots.At("2").empty());

    EXPECT_EQ(finch.ParameterGroupIds.At("BodyWork"), 0);
    EXPECT_EQ(finch.ParameterMaxLevels.At("BodyWork"), 2);
    EXPECT_EQ(finch.ParametersPerGroup.At(0), (std::vector{ParameterId::Hitpoints, ParameterId::Fuel}));
    EXPECT_EQ(finch.UpgradePrices.At(0), (std::vector<int>{5, 9}));
    EXPECT_EQ(finch.UpgradeChances.At(0), (std::vector<float>{0, 0}));
    EXPECT_EQ(finch.Hitpoints.Value, (std::vector<float>{1000, 1100, 1300}));
    EXPECT_EQ(finch.Hitpoints.UpgradeChances, (std::vector<float>{1, 0.5f}));
    EXPECT_EQ(finch.RadarRange.Value, (std::vector<int>{6000, 7000}));
    EXPECT_EQ(finch.Speed.Value, (std::vector<float>{200, 0})) << "what no group upgrades ends in 0";
    EXPECT_EQ(finch.ParameterById.At(ParameterId::Speed), &finch.Speed);

    EXPECT_EQ(data.cosmetics.At(8)->Type, CosmeticsType::RocketSmoke);
    EXPECT_EQ(data.cosmetics.At(4)->Rarity, Rarity::Premium);
    EXPECT_TRUE(data.motherships.At(20)->Hitpoints.IsEmpty()) << "no group names it";
    EXPECT_EQ(data.structures.At(19)->Behaviour, ProjectileBehaviourType::Missile);
    EXPECT_EQ(data.structures.At(19)->Type, WeaponType::Light);
    EXPECT_TRUE(data.weapons.At(2)->ParameterGroupIds.Contains("CannonMobility"));
    EXPECT_TRUE(data.weapons.At(3)->ParameterGroupIds.Contains("Mobility"));
}

TEST(ItemDefinitions, TheGroupTellsTheKindOfWeapon) {
    using enum WeaponType;
    using Kind = ProjectileBehaviourType;
    struct {
        int group;
        WeaponType type;
        Kind behaviour;
    } cases[] = {{2, Cannon, Kind::Cannon},  {3, Special, Kind::Missile}, {4, Special, Kind::Bomb},
                 {5, Special, Kind::Rocket}, {10, Light, Kind::Missile},  {11, Light, Kind::Bomb},
                 {12, Light, Kind::Rocket},  {13, Medium, Kind::Missile}, {14, Medium, Kind::Bomb},
                 {15, Medium, Kind::Rocket}, {16, Heavy, Kind::Missile},  {17, Heavy, Kind::Bomb},
                 {18, Heavy, Kind::Rocket}};
    for (auto& one : cases) {
        auto weapon = ReadWeapon(one.group, "");
        EXPECT_EQ(weapon->Type, one.type) << one.group;
        EXPECT_EQ(weapon->Behaviour, one.behaviour) << one.group;
    }
}

TEST(ItemDefinitions, OddUpgradesAreLoggedAndLeftOut) {
    LogCapture log;
    auto weapon = ReadWeapon(10, R"(
        {"name": "Gap", "items": [{"level": 1, "chance": 1, "count": 5, "parameters": {"Speed": 6}},
                                  {"level": 2, "chance": 1, "count": 6, "parameters": {"Speed": 7}},
                                  {"level": 4, "chance": 1, "count": 8, "parameters": {"Speed": 9}}]},
        {"name": "Out", "items": [{"level": 0, "count": 1}, {"level": -1, "count": 1}, {"level": 2000000000, "count": 1},
                                  {"level": 1, "count": 2, "parameters": {"Fuel": 1, "Range": 3}}]},
        {"name": "Odd", "items": [{"level": 1, "count": 1, "parameters": {"Wingspan": 1, "Impulse": 2}},
                                  {"level": 2, "count": 1, "parameters": {"Impulse": 3}}]},
        {"name": "Good", "items": [{"level": 1, "count": 1, "parameters": {"Speed": 8, "Overheat": 1}}]})");
    EXPECT_EQ(weapon->UpgradePrices.At(0), (std::vector<int>{5, 6, 0, 8}));
    EXPECT_EQ(weapon->Speed.Value, (std::vector<float>{5, 8, 7, 0}));
    EXPECT_EQ(weapon->Speed.At(4), 0) << "a level beyond the last reads as the last";
    EXPECT_EQ(weapon->UpgradePrices.At(1), (std::vector<int>{2}));
    EXPECT_EQ(weapon->ParametersPerGroup.At(1), (std::vector{ParameterId::Range}));
    EXPECT_EQ(weapon->Impulse.Value, (std::vector<float>{0, 0}));
    EXPECT_EQ(weapon->ParametersPerGroup.At(3), (std::vector{ParameterId::Overheat})) << "Speed belongs to the first";
    EXPECT_TRUE(log.Has(LogLevel::Error, "Unexpected parameter id: Wingspan"));
    EXPECT_EQ(log.Count(LogLevel::Error), 6);
}

TEST(ItemDefinitions, UnknownGroupsAreSkippedButWhatIsBrokenFailsTheCatalogue) {
    LogCapture log;
    Json catalogue = Json::Parse(TestCatalogue);
    Json items = catalogue["items"];
    for (int group : {0, 6, 25}) items.Add(Json::Object({{"group_key", group}}));
    TestStaticData data(catalogue.Set("items", items));
    EXPECT_EQ(log.Count(LogLevel::Error), 3);
    EXPECT_TRUE(log.Has(LogLevel::Error, "Unexpected group key: 25"));
    EXPECT_EQ(data.weapons.Count(), 2);

    for (const char* upgrades :
         {R"({"name": "A", "items": []}, {"name": "A ", "items": []})",
          R"({"name": "A", "items": [{"level": 1, "count": 1, "parameters": {"Speed": "fast"}}]})"}) {
        EXPECT_THROW(ReadWeapon(2, upgrades), Error) << upgrades;
    }
    std::string trap =
        R"({"upgrade_points": [], "items": [{"key": 1, "group_key": 22, "name": "A", "game_model_name": "A", "level": 1,
                                      "custom_parameters": {}}]})";
    EXPECT_THROW(StaticItemsData(Json::Parse(trap)), Error) << "traps need their term";
}

}  // namespace Corvane::Falvora
