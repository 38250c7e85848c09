#include <set>

#include "core/settings/ControlSettings.h"
#include "data/profile/PlayerProfile.h"
#include "engine/physics/RigidBody.h"
#include "engine/sound/SoundOutput.h"
#include "tests/server/OfflineBattle.h"
#include "units/ai/AircraftAiController.h"
#include "units/aircraft/IInputController.h"
#include "units/aircraft/PhysicsController.h"
#include "units/inventory/UnitInventory.h"

namespace Corvane::Falvora {
namespace {

/// What reaches the player's ears in a real battle, with one enemy who does as he is told.
class BattleSoundsTest : public OfflineBattleTest {
protected:
    static constexpr Vector3 OpenSky{0, 1500, -6000};

    bool SetStage() {
        if (!Begin({.mode = VessikRoomType::DeathMatch, .map = "Dunes", .duration = 3600, .bots = 1})) return false;
        ControlSettings::SaveSettingValue(ControlSettingType::Autoshooting, 0);
        if (!Hears({"ReadyToTakeOff", "BattlePads"}) || !TakeOff()) return false;
        if (!FlyUntil([&] { return FindEnemy(); }, 10)) return false;
        Fly(1);
        enemy->Parts().AircraftAiController->BlockAllAndSetTarget(Vector3(0, 1500, 90000), 0.5f);
        enemy->IsImmortal = true;
        Put(*enemy, {9000, 1500, 0});
        Put(*Player(), OpenSky);
        return true;
    }
    bool FindEnemy() {
        for (const Ref<Unit>& unit : Units().GetUnits())
            if (unit->Parts().AircraftAiController) enemy = unit;
        return bool(enemy);
    }
    static void Put(Unit& unit, const Vector3& place, const Vector3& way = Axis::Forward, float speed = 180) {
        unit.Parts().PhysicsController->Aircraft()->SetForcedPosition(place, Normalize(way), speed);
    }
    void Select(ProjectileBehaviourType kind) {
        for (const auto& weapon : Player()->Data()->Status().Weapons)
            if (weapon->Behaviour() == kind) Player()->Parts().Inventory->SelectSecondaryWeapon(weapon);
    }
    IInputController& Controls() { return *Player()->Parts().InputController; }

    /// All of them within that time. A name stands for its numbered recordings, too.
    testing::AssertionResult Hears(std::set<std::string> names, float seconds = 6) {
        std::set<std::string> heard;
        const auto haveAllCome = [&] {
            const SceneObject* player = isLeading ? &Player()->Object() : nullptr;
            if (player) Put(*enemy, player->Position() + player->Forward() * 400.0f, player->Forward());
            for (const std::string& clip : run->game.world.Part<SoundOutput>()->HeardClips())
                names.erase(*heard.insert(clip.substr(0, clip.find_first_of("12"))).first);
            return names.empty();
        };
        if (FlyUntil(haveAllCome, seconds)) return testing::AssertionSuccess();
        return testing::AssertionFailure()
               << testing::PrintToString(names) << " not among " << testing::PrintToString(heard);
    }

    Tracked hand;
    Ref<Unit> enemy;
    bool isLeading = false;  // he stays straight ahead of the player
};

TEST_F(BattleSoundsTest, EnginesAndWeaponsAreHeardAndTheMusicRises) {
    ASSERT_TRUE(SetStage());
    EXPECT_TRUE(Hears({"Engine", "Wind", "BattleBass", "BattleDrums"}));
    Controls().SetForsage(hand, true);
    EXPECT_TRUE(Hears({"Afterburner"}));
    Player()->Data()->Status().SetCurrentFuel(0);
    Controls().SetForsage(hand, false);
    EXPECT_TRUE(Hears({"FuelZero"}));

    Controls().SetFireCannon(hand, true);
    EXPECT_TRUE(Hears({"Cannon", "Overheat"}, 20));
    Controls().SetFireCannon(hand, false);
    Controls().SetUseRocketTraps(hand, true);
    EXPECT_TRUE(Hears({"Cooled", "Flare"}, 20));

    Put(*Player(), OpenSky);
    Put(*enemy, OpenSky + Vector3(40, 0, 300), -Axis::Forward);
    EXPECT_TRUE(Hears({"Flyby"}));
    Put(*Player(), OpenSky);
    Select(ProjectileBehaviourType::Missile);
    isLeading = true;
    EXPECT_TRUE(Hears({"Locking", "Locked", "BattleLead"}));
    Controls().SetFireMissiles(hand, true);
    EXPECT_TRUE(Hears({"Missile", "ExplosionSmall"}));
    isLeading = false;
    Select(ProjectileBehaviourType::Rocket);
    EXPECT_TRUE(Hears({"Rocket"}));
    Put(*enemy, Player()->Object().Position() + Player()->Object().Forward() * 400.0f);
    Fly(0.1f);
    enemy->Suicide(1);
    EXPECT_TRUE(Hears({"Explosion"}));
    Player()->Suicide(0.1f);
    EXPECT_TRUE(Hears({"Hit"}));

    run->game.input.KeyDown(Key::Space);
    Player()->Suicide(1);
    Fly(1);
    ASSERT_TRUE(TakeOff());
    EXPECT_TRUE(Hears({"Cannon"}, 3)) << "he starts with his finger on the trigger";
}

TEST_F(BattleSoundsTest, CockpitAndTowerSpeakOfEachDanger) {
    ASSERT_TRUE(SetStage());
    Player()->IsImmortal = true;
    Put(*Player(), OpenSky, Axis::Forward, 20);
    EXPECT_TRUE(Hears({"StallWarning"}));
    Put(*Player(), OpenSky);
    Fly(6);
    Put(*Player(), OpenSky, Axis::Forward, 1.5f * Player()->Data()->Flight()->StallSpeed);
    EXPECT_TRUE(Hears({"LowSpeed"}));
    Put(*Player(), OpenSky, {0, -1, 1});
    EXPECT_TRUE(Hears({"PullUp", "LowAltitude"}, 15));
    Put(*Player(), OpenSky);
    Fly(2);  // the cockpit's voice would drown it
    SoundMixer& mixer = run->game.world.Part<SoundOutput>()->mixer;
    mixer.SetParameter("Voice", SoundMixer::SilentDecibels);
    Player()->Data()->Status().TriggerOnCollision(1000);
    EXPECT_TRUE(Hears({"Collision"})) << "it is no voice";
    mixer.SetParameter("Voice", 0);
    Fly(3);
    Player()->Parts().PhysicsController->Aircraft()->SetTemporaryPhysicalMovement(2);
    Player()->Object().Get<RigidBody>()->SetVelocity(Player()->Object().Rotation() * Vector3(0, -150, 150));
    EXPECT_TRUE(Hears({"CriticalAngle"}));
    Put(*Player(), {0, 1500, 12000});
    EXPECT_TRUE(Hears({"GetBack"}));
    Put(*Player(), OpenSky);
    Player()->EventsManager().Repair(1);
    EXPECT_TRUE(Hears({"Refuel"}));
    Room().SetRemainingTime(0);
    EXPECT_TRUE(Hears({"BackToBase", "Defeat"}));
}

}  // namespace
}  // namespace Corvane::Falvora
