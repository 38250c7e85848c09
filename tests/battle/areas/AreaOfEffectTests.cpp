#include "battle/areas/AreaOfEffect.h"

#include "engine/ui/Text.h"
#include "tests/battle/CombatTest.h"
#include "units/consumables/ConsumablesController.h"

namespace Corvane::Falvora {
namespace {

class Zones : public CombatTest {
protected:
    AreaOfEffect& Open() {
        auto& zone = world.Instantiate<AreaOfEffect>(*TestModels().Load<Template>("Zone"));
        world.Frame();
        return zone;
    }
};

TEST_F(Zones, ServeAtOnceEvenEarlyInTheRunAndThenCountDown) {
    WeaponStatus& cannon = *Status(player).WeaponStatus.At(Status(player).PrimaryWeapon());
    Consumable& flares = *player.Parts().ConsumablesController->GetConsumable(ConsumableType::Flares);
    const int fullStock = flares.Count();
    flares.Spend(99);
    cannon.AmmoInClip = cannon.AmmoInStorage = 0;
    Status(player).SetCurrentHealth(1);

    AreaOfEffect& zone = Open();
    Text& timer = *zone.Object().GetBelow<Text>();
    EXPECT_EQ(Lost(player), 0);
    EXPECT_EQ(std::pair(cannon.AmmoInClip, cannon.AmmoInStorage), std::pair(10, 20));
    EXPECT_EQ(flares.Count(), fullStock);

    Status(player).SetCurrentHealth(1);
    Seconds(4.5f);
    EXPECT_EQ(timer.GetText(), "1:05");
    EXPECT_FALSE(timer.IsEnabled()) << "in the ring it would hang before his nose";
    const Vector3 place = zone.Object().Position();
    zone.Object().SetPosition(place + Axis::Forward * 2000.0f);
    world.Frame(0);
    EXPECT_TRUE(timer.IsEnabled());
    zone.Object().SetPosition(place);
    world.Frames(654, 0.1f);
    EXPECT_GT(Lost(player), 0);
    world.Frames(3, 0.1f);
    EXPECT_EQ(Lost(player), 0);

    const auto& all = context.Resolve<AreasOfEffectHolder>().AllAreas();
    EXPECT_EQ(all.size(), 1u);
    zone.Object().Destroy();
    world.Frame();
    EXPECT_TRUE(all.empty());
}

TEST_F(Zones, ServeOnlyTheirTeamsAircraftThatAreInsideAndFlownHere) {
    const std::pair<Unit*, bool> cases[] = {
        {&Create(502, {90, 1500, 0}), true},
        {&Create(504, {0, 499, 0}), false},
        {&Create(506, {75, 1100, 75}), false},
        {&Create(501, {0, 1100, 0}), false},
        {&Create(508, {0, 1200, 0}, UnitControlType::AircraftRemote), false},
    };
    Start();
    std::set<Unit*> served;
    for (auto [unit, isServed] : cases)
        unit->EventsManager().OnRepair.Subscribe(&units(), [&served, unit](float) { served.insert(unit); });
    Open();
    for (auto [unit, isServed] : cases) EXPECT_EQ(served.contains(unit), isServed) << unit->UserId();
}

TEST_F(Zones, HangNewMissilesOnWingsThatWereBare) {
    missile->ClipSize.Value = missile->AmmoCount.Value = {1};
    const SceneObject& onWing = *player.Doll()->GetBelow<Missiles>()->Object().FindBelow("Missile");
    Arm();
    Launch();
    Seconds(6);
    EXPECT_FALSE(onWing.IsActive());
    Open();
    Seconds(6);
    EXPECT_TRUE(onWing.IsActive());
    Launch();
    EXPECT_FALSE(onWing.IsActive());
}

TEST_F(Zones, MayKillAndPassOverWhomTheyIgnore) {
    const Ref<Unit> victim = &Place(501, 0, 50);
    const auto data = victim->Data();
    SceneObject& object = world.Create("Storm");
    object.SetPosition(At(0, 0));
    object.Add<DamageEffect>().Amount = 5000;
    object.Add<AreaOfEffect>().StartIgnoreTarget(player);
    world.Frames(2);
    EXPECT_FALSE(victim);
    EXPECT_EQ(data->Battle().LastHit()->WeaponKey, HitData::EFFECT_DAMAGE_ID);
    EXPECT_EQ(Lost(player), 0);
}

}  // namespace
}  // namespace Corvane::Falvora
