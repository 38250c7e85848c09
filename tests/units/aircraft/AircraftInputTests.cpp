/*
 * Checks how an aircraft's stick comes about: several writers set values at the input controller,
 * a frame mixes them into the stick and the battle input, and the fuel decides about the
 * afterburner. Bots are driven through the controller directly, the player through simulated keys
 * and the tilt of the device. The settings for automatic fire and tilt steering are stored outside
 * the fixture, so automatic fire is switched off before each test and switched on only where it is
 * wanted.
 */
#include "tests/units/aircraft/AircraftTest.h"
#include "units/aircraft/HumanAircraftInputController.h"
#include "units/targets/TargetInfo.h"

namespace Corvane::Falvora {
namespace {

// Somebody to book values under; the mixer keeps what each writer said apart from the others.
struct Writer : Tracked {};

class AircraftInput : public AircraftTest {
protected:
    AircraftInput() {
        ControlSettings::SaveSettingValue(ControlSettingType::Autoshooting, 0);
        static Assets gameAssets("assets");
        input.SetControls(*gameAssets.Load<ControlMap>("settings/Controls"));
    }

    IInputController& Controls(Unit& unit) { return *unit.Parts().InputController; }

    Writer hand, other;
};

TEST_F(AircraftInput, MixesWhatAllSay) {
    Unit& bot = Fly(501);
    IInputController& controls = Controls(bot);
    controls.SetRoll(hand, 0.7f);
    controls.SetRoll(other, 0.7f);
    controls.SetThrottle(hand, -0.5f);
    controls.SetFireMissiles(other, true);
    controls.SetView(hand, {0.5f, 0});
    world.Frame();
    // The sum 0.7 + 0.7 is kept as it is; only the stick is cut to 1.
    EXPECT_FLOAT_EQ(controls.Roll(), 1.4f);
    EXPECT_EQ(Stick(bot).Roll, 1);
    EXPECT_EQ(Stick(bot).Throttle, -0.5f);
    EXPECT_EQ(Stick(bot).View, Vector2(0.5f, 0));
    EXPECT_TRUE(bot.Data()->BattleInput().FireSecondary);
    EXPECT_FALSE(bot.Data()->BattleInput().FirePrimary);

    {
        Writer gone;
        controls.SetRoll(gone, -1);
    }
    // If values were booked by address alone, this one could take over the -1 of the writer before
    // it, and the roll would be 0.4.
    Writer next;  // perhaps at the same place
    controls.SetThrottle(next, 0);
    world.Frame();
    EXPECT_FLOAT_EQ(controls.Roll(), 1.4f) << "who has gone says nothing, and nobody inherits it";
}

TEST_F(AircraftInput, LessonsHoldTheStickBack) {
    IInputController& controls = Controls(Fly(501));
    controls.SetPitch(other, 0.5f);
    // What was said before the block stays in force, later words are ignored: the pitch remains
    // 0.5 instead of rising to 1.3.
    controls.BlockMovement();
    controls.SetPitch(hand, 0.8f);
    controls.SetRoll(hand, -0.8f);
    EXPECT_EQ(controls.Pitch(), 0.5f) << "said before";
    EXPECT_EQ(controls.Roll(), 0);
    controls.SetRestrictionsOnPitch(0.3f, -1);
    controls.SetPitch(hand, 1);
    controls.SetPitch(other, -1);
    // Each writer is limited before the sum is taken: the 1 becomes 0.3, the -1 passes, and 0.3 -
    // 1 = -0.7. Limiting the sum instead would give 0.
    EXPECT_FLOAT_EQ(controls.Pitch(), -0.7f);
    controls.SetDefaultRestrictions();
    controls.SetRoll(hand, -3);
    EXPECT_EQ(controls.Roll(), -1);

    auto& mixer = dynamic_cast<AircraftInputController&>(controls);
    // A throttle fixed at 0.4 wins over what a writer asks for, and the brake can't be let go by
    // one either.
    mixer.SetAbsolutelyThrottle(true, 0.4f);
    controls.SetThrottle(hand, 1);
    controls.SetBreak(hand, false);
    EXPECT_EQ(controls.GetThrottle(hand), 0.4f);
    EXPECT_TRUE(controls.Break());
}

TEST_F(AircraftInput, TheCannonFiresByItselfAtWhatItPointsAt) {
    Unit& bot = Fly(501);
    StatusData& status = Status(bot);
    // A reference into the live weapon status, so the lambda below can turn the target's angle
    // without touching the target. The status counts in radians.
    float& angle = status.WeaponStatus.At(status.PrimaryWeapon())->CurrentTrackingAngle;
    const auto fires = [&](float degrees) {
        angle = degrees / DegreesPerRadian;
        // Two frames give the changed angle time to get through to the battle input.
        world.Frame();
        world.Frame();
        return bot.Data()->BattleInput().FirePrimary;
    };
    status.SetPrimaryWeaponTarget(std::make_shared<TargetInfo>(nullptr));
    EXPECT_FALSE(fires(3)) << "the player doesn't want it";
    ControlSettings::SaveSettingValue(ControlSettingType::Autoshooting, 1);
    EXPECT_TRUE(fires(3));
    EXPECT_FALSE(fires(5));
    // The trigger pulled by hand fires at any angle, here at 5 degrees, where the automatic one
    // refuses. Letting go hands the matter back to the automatic.
    Controls(bot).SetFireCannon(hand, true);
    EXPECT_TRUE(fires(5));
    Controls(bot).SetFireCannon(hand, false);
    EXPECT_TRUE(fires(3));
    ControlSettings::SaveSettingValue(ControlSettingType::Autoshooting, 0);
    EXPECT_FALSE(fires(3)) << "it doesn't hold the trigger for ever";
    ControlSettings::SaveSettingValue(ControlSettingType::Autoshooting, 1);
    // Without a target not even an angle of 0 fires.
    status.SetPrimaryWeaponTarget(nullptr);
    EXPECT_FALSE(fires(0));
}

TEST_F(AircraftInput, KeysFlyThePlayersAircraft) {
    Unit& player = Fly(500, UnitControlType::AircraftUser);
    input.KeyDown(Key::A);
    input.KeyDown(Key::Space);
    Seconds(0.5f);
    EXPECT_EQ(Stick(player).Roll, -1);
    EXPECT_TRUE(player.Data()->BattleInput().FirePrimary);

    // Dying leaves the controller in place until the next frame, so a late writer still reaches
    // it; after that frame the Ref has to be empty.
    const Ref<IInputController> last = player.Parts().InputController;
    player.EventsManager().Die(player);
    last->SetThrottle(hand, 0);  // whoever still steers does no harm
    world.Frame();
    EXPECT_FALSE(last);
}

TEST_F(AircraftInput, TheAfterburnerBurnsFuelAndIsNotRelitBelowAQuarter) {
    Unit& player = Fly(500, UnitControlType::AircraftUser);
    Unit& bot = Fly(501);
    StatusData& status = Status(player);
    int warnings = 0;
    status.OnZeroFuel.Subscribe(&units(), [&] { warnings++; });

    input.KeyDown(Key::LeftShift);
    Seconds(2);
    EXPECT_TRUE(Stick(player).AfterburnersOn);
    // 14 units burn each second, so 110 last for about 7.9 s.
    EXPECT_NEAR(status.CurrentFuel(), 110 - 2 * 14, 1);
    Seconds(7);
    EXPECT_EQ(warnings, 1);
    EXPECT_FALSE(Stick(player).AfterburnersOn);
    // Empty since about 7.9 s, the tank has had some 1.1 s to refill by now, at roughly 6 a
    // second.
    EXPECT_NEAR(status.CurrentFuel(), 7, 3) << "it refills though the key is held";
    // A quarter of 110 is 27.5, reached about 4.5 s after the tank ran dry, so by now the held key
    // has lit the flame again.
    Seconds(4);
    EXPECT_TRUE(Stick(player).AfterburnersOn);
    input.KeyUp(Key::LeftShift);
    Seconds(20);
    EXPECT_EQ(status.CurrentFuel(), 110);

    Controls(bot).SetForsage(hand, true);
    Seconds(10);
    EXPECT_TRUE(Stick(bot).AfterburnersOn);
    EXPECT_EQ(Status(bot).CurrentFuel(), 110) << "a computer pilot's tank stays full";
}

TEST_F(AircraftInput, TheAfterburnerOfAHiddenThrottleGoesOutWithTheLastFuel) {
    Unit& player = Fly(500, UnitControlType::AircraftUser);
    auto& throttle = world.Create("Throttle").Add<AircraftSpawnPoint>();  // any component
    // The writer is disabled afterwards but not destroyed, so its word still counts.
    Controls(player).SetForsage(throttle, true);
    throttle.SetEnabled(false);
    Seconds(1);
    EXPECT_TRUE(Stick(player).AfterburnersOn);
    Seconds(9);
    // Dry at about 7.9 s, the tank holds around 13 after 10 s: above 5, yet below the 27.5 that
    // would light the flame. Relighting at each drop would keep it near 0.
    EXPECT_GT(Status(player).CurrentFuel(), 5) << "it isn't lit again by each drop that comes back";
}

TEST_F(AircraftInput, TheTiltOfTheDeviceSteers) {
    struct Case {
        Vector3 held, tilted;  // gravity
        float roll, pitch;
    };
    const float half = std::sqrt(0.5f);
    // Gravity as the device feels it: 0 degrees is flat on its back, 90 upright, and turned swings
    // it sideways. The first case writes leaning(45, 0) out by hand.
    const auto leaning = [](float degrees, float turned) {  // from lying flat, and like a wheel
        const Vector3 upright(std::sin(turned / DegreesPerRadian), -std::cos(turned / DegreesPerRadian), 0);
        return upright * std::sin(degrees / DegreesPerRadian) - Axis::Forward * std::cos(degrees / DegreesPerRadian);
    };
    // At the middle sensitivity 20 degrees move the pitch, 25 the roll to its end.
    const Case cases[] = {
        {leaning(45, 0), {0, -half, -half}, 0, 0},
        {leaning(45, 0), leaning(55, 0), 0, 0.25f},
        {leaning(45, 0), leaning(20, 0), 0, -1},
        {leaning(60, 0), leaning(60, 12.5f), 0.25f, 0},
        {leaning(60, 0), leaning(60, -40), -1, 0},
        {leaning(5, 0), leaning(45, 0), 0, 0},  // lay flat: takes the usual way to hold it for level
    };
    ControlSettings::SaveSettingValue(ControlSettingType::GyroControl, 1);
    input.SetSensors(true, false);
    // A reading has to be there before the player's controller is made.
    input.SenseAcceleration(cases[0].held);
    Unit& player = Fly(500, UnitControlType::AircraftUser);
    for (const Case& each : cases) {
        // Forgets the level of the case before, so that the held position of this one becomes the
        // new level.
        Controls(player).Reinit();
        for (int i = 0; i < 12; i++) {
            input.SenseAcceleration(each.held);
            world.Frame();
        }
        input.SenseAcceleration(each.tilted);
        world.Frame();
        // The answer is the square of the share: 12.5 of 25 degrees give 0.5 * 0.5 = 0.25, as do
        // 10 of 20 for the pitch. Beyond the end, as at 40 degrees, it stays at 1.
        EXPECT_NEAR(Stick(player).Roll, each.roll, 0.01f);
        EXPECT_NEAR(Stick(player).Pitch, each.pitch, 0.01f);
    }
}

}  // namespace
}  // namespace Corvane::Falvora
