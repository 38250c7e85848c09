#include "battle/weapons/WeaponController.h"

#include "engine/base/Random.h"
#include "engine/graphics/ParticleSystem.h"
#include "engine/sound/AudioSource.h"
#include "tests/battle/BattleTest.h"
#include "units/targets/TargetController.h"

namespace Corvane::Falvora {

namespace {

/// Its shots are only counted.
class CountingWeapon : public WeaponController {
public:
    using Base = WeaponController;
    int shots = 0;

protected:
    void Shoot() override {
        ++shots;
        WeaponController::Shoot();
    }
};

class WeaponTest : public BattleTest {
protected:
    WeaponTest() {
        definition->FireDelay.Value = {0.1f};
        definition->ClipSize.Value = {3};
        definition->AmmoCount.Value = {4};
        Start();
    }

    /// Once the definition is written, in the place of the aircraft's cannon.
    CountingWeapon& Mount() {
        auto weapon = std::make_shared<Weapon>(definition, WeaponData::DefaultSetup(definition, 1));
        auto& controller = unit.Object().Add<CountingWeapon>();
        status.RegisterWeapon(weapon, controller, "Cannon");
        controller.Setup(unit, *unit.Doll()->GetBelow<WeaponEquipBase>(), weapon);
        status.SetPrimaryWeapon(weapon);
        return controller;
    }
    void Hold(bool isHeld) { unit.Data()->BattleInput().FirePrimary = isHeld; }
    /// The aircraft's cannon, with a barrel that can be heard.
    const AudioSource& FireLoudly() {
        world.AddPart<SoundOutput>(SoundOutput::Device::Silent);
        auto& gun = world.Instantiate<Cannon>(*TestModels().Load<Template>("LoudGun"), {.parent = &unit.Object()});
        status.WeaponControllers.At(status.PrimaryWeapon())->Setup(unit, gun, status.PrimaryWeapon());
        Hold(true);
        world.Frame(0.11f);
        return *gun.FireAudioSource();
    }

    Unit& unit = Create(501);
    StatusData& status = unit.Data()->Status();
    std::shared_ptr<WeaponStaticData> definition = std::make_shared<WeaponStaticData>();
};

TEST_F(WeaponTest, FiresAsLongAsTheTriggerIsHeldAndAmmunitionLasts) {
    CountingWeapon& weapon = Mount();
    int empty = 0;
    unit.EventsManager().OnWeaponNoAmmo.Subscribe(&units(), [&](WeaponController&) { ++empty; });
    world.Frames(20);
    EXPECT_EQ(weapon.shots, 0);
    Hold(true);
    world.Frames(10, 0.04f);
    EXPECT_EQ(weapon.shots, 3) << "0.1 s between two, and an empty clip";
    EXPECT_EQ(empty, 0) << "there is one in storage";

    weapon.WeaponStatus().TotalReload();
    world.Frame(0.15f);
    EXPECT_EQ(weapon.shots, 4);
    EXPECT_EQ(empty, 1);

    weapon.WeaponStatus().AmmoInClip = 9;
    status.SetPrimaryWeapon(nullptr);
    world.Frames(5, 0.15f);
    EXPECT_EQ(weapon.shots, 4) << "it isn't selected";
    status.SetPrimaryWeapon(weapon.Weapon());
    rooms.FinishOffline();
    world.Frames(5, 0.15f);
    EXPECT_EQ(weapon.shots, 4) << "the battle is over";
}

TEST_F(WeaponTest, OverheatsWhileTheTriggerIsHeldAndMustCoolDown) {
    definition->Overheat.Value = {1};
    definition->Cooling.Value = {2};
    definition->InfiniteAmmo = true;
    CountingWeapon& weapon = Mount();
    Hold(true);
    world.Frames(9, 0.1f);
    EXPECT_NEAR(weapon.WeaponStatus().Temperature, 0.9f, 0.001f);
    EXPECT_EQ(weapon.shots, 3) << "an empty clip heats, too";
    weapon.WeaponStatus().AmmoInClip = 9;
    world.Frames(2, 0.1f);
    const int shots = weapon.shots;
    EXPECT_FALSE(weapon.IsFiring());
    world.Frames(3, 0.1f);
    EXPECT_EQ(weapon.shots, shots);
    world.Frames(4, 0.1f);
    EXPECT_GT(weapon.shots, shots) << "cold again";
}

TEST_F(WeaponTest, ACannonFlashesAndSoundsForAsLongAsItFiresWhicheverBarrelIsLast) {
    world.AddPart<SoundOutput>(SoundOutput::Device::Silent);
    WeaponController& cannon = *status.WeaponControllers.At(status.PrimaryWeapon());
    std::vector<const AudioSource*> barrels;
    for (int i = 0; i < 2; ++i) {
        auto& gun = world.Instantiate<Cannon>(*TestModels().Load<Template>("LoudGun"), {.parent = &unit.Object()});
        cannon.Setup(unit, gun, status.PrimaryWeapon());
        barrels.push_back(gun.FireAudioSource());
    }
    const auto sounding = [&] { return std::ranges::count_if(barrels, &AudioSource::IsPlaying); };
    Hold(true);
    world.Frames(2, 0.11f);
    EXPECT_EQ(sounding(), 1);
    EXPECT_EQ(barrels[0]->Object().GetBelow<ParticleSystem>()->ParticleCount(), 2);
    Hold(false);
    world.Frame();
    EXPECT_EQ(sounding(), 0);

    Hold(true);
    cannon.WeaponStatus().AmmoInClip = 0;
    cannon.WeaponStatus().ReloadTimers = {1};
    world.Frame();
    EXPECT_EQ(sounding(), 0) << "its clip is empty, though more is in storage";
    world.Frames(12, 0.1f);
    EXPECT_EQ(sounding(), 1) << "reloaded";
}

TEST_F(WeaponTest, AHeldTriggerMakesNoSoundOnceTheBattleIsOver) {
    const AudioSource& sound = FireLoudly();
    ASSERT_TRUE(sound.IsPlaying());
    rooms.FinishOffline();
    world.Frame();
    EXPECT_FALSE(sound.IsPlaying());
}

TEST_F(WeaponTest, ACannonThatIsTakenAwayFallsSilentThoughItsBarrelStays) {
    const AudioSource& sound = FireLoudly();
    ASSERT_TRUE(sound.IsPlaying());
    unit.Object().DestroyComponent(*status.WeaponControllers.At(status.PrimaryWeapon()));
    world.Frame();
    EXPECT_FALSE(sound.IsPlaying());
}

TEST_F(WeaponTest, ACannonHitsThePrimaryTargetByChance) {
    Unit& victim = Create(502, {0, 1000, 300});
    Start();
    unit.Parts().TargetController->SetEnabled(false);
    status.SetPrimaryWeaponTarget(std::make_shared<TargetInfo>(victim.Parts().Target.Get()));
    const float health = victim.Data()->Status().CurrentHealth();
    int hits = 0;
    unit.EventsManager().OnWeaponHit.Subscribe(&units(), [&](WeaponController&) { ++hits; });

    Random::Shared().Script({0.0, 0.5, 0.999});  // a hit, its damage, a miss
    Hold(true);
    world.Frames(2, 0.11f);
    Hold(false);
    EXPECT_EQ(hits, 1);
    EXPECT_FLOAT_EQ(health - victim.Data()->Status().CurrentHealth(), 15);
    const HitRef hit = victim.Data()->Battle().LastHit();
    ASSERT_TRUE(hit);
    EXPECT_EQ(unit.Data()->Battle().OutcomingHits(), std::vector{hit});
    EXPECT_EQ(hit->WeaponKey, 2);
    EXPECT_NEAR(hit->FireDirection.z, -1, 0.01f) << "towards the shooter";
}

}  // namespace

}  // namespace Corvane::Falvora
