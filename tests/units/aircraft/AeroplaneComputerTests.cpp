/*
 * Checks the warnings that an aircraft's computer gives its pilot, both as commands sent out and
 * as a voice in the cockpit. The fixture flies one player's aircraft and writes down what its
 * OnComputerCommand event brings; the tests put ground, units or instrument readings before it,
 * run frames and compare that list and the state of the audio source. The list is emptied before a
 * stretch that is to be judged, since a lasting danger is reported again and again. The last test
 * needs no aircraft and reads the game's own command table and texts.
 */
#include "units/aircraft/AeroplaneComputer.h"

#include "battle/projectiles/Projectile.h"
#include "data/rooms/DynamicServerStub.h"
#include "engine/base/Random.h"
#include "engine/keeping/Localization.h"
#include "engine/physics/Physics.h"
#include "tests/units/aircraft/AircraftTest.h"
#include "units/aircraft/AeroplaneChassisController.h"

namespace Corvane::Falvora {
namespace {

using Command = ComputerCommandType;

/// The player flies straight on at 200 m/s.
class CockpitComputer : public AircraftTest {
protected:
    CockpitComputer() {
        player.EventsManager().OnComputerCommand.Subscribe(&units(), [this](Command command) {
            said.push_back(command);
            if (voice().IsPlaying() && !wasPlaying) voices.push_back(world.time.now);
            wasPlaying = voice().IsPlaying();
        });
        Seconds(0.5f);
        Spawn(player, 200);
        Seconds(0.1f);
        // What was said while the aircraft came up to speed must not count in a test.
        said.clear();
    }
    AudioSource& voice() { return *player.DataHolder().DefaultAudioSource(); }
    int Count(Command command) { return int(std::count(said.begin(), said.end(), command)); }

    Unit& player = Fly(500, UnitControlType::AircraftUser);
    std::vector<Command> said;
    std::vector<double> voices;  // when one began
    bool wasPlaying = false;
};

TEST_F(CockpitComputer, IsSilentInTheOpenSkyAndWarnsOfTheGroundAhead) {
    Seconds(3);
    EXPECT_TRUE(said.empty());

    // 1500 m away: not in reach yet. After 5 s of flight away, it has to stay a danger for half a second.
    Collider& hill = Wall({0, 1000, player.Object().Position().z + 1500});
    float distance = 0;
    // The limit lets a computer that stays dumb fail at the assertion below instead of hanging the
    // test.
    for (int i = 0; i < 500 && said.empty(); i++) {
        world.Frame();
        // The position is the wall's middle, so 25 m are taken off to measure to the face that the
        // aircraft would meet.
        distance = hill.Object().Position().z - 25 - player.Object().Position().z;
    }
    ASSERT_EQ(Count(Command::PULL_UP), 1);
    // At 200 m/s the reach is 5 * 200 = 1000 m. Half a second later, when the warning may come,
    // 900 m are left.
    EXPECT_NEAR(distance, Flight(player).SpeedModulo * (5 - 0.5f), 20);
    EXPECT_TRUE(voice().IsPlaying());
    Seconds(1);
    EXPECT_GT(Count(Command::PULL_UP), 40) << "the display hears of it all the time";
    hill.Object().Destroy();
    Seconds(0.2f);
    said.clear();
    Seconds(1);
    EXPECT_TRUE(said.empty());

    Unit& enemy =
        Fly(501, UnitControlType::AircraftBot, player.Object().Position() + player.Object().Forward() * 300.f);
    Hold(enemy);
    // Proves that a collider does lie ahead, so the silence below isn't that of an empty sky.
    ASSERT_TRUE(Physics::Raycast(player.Object().Position(), player.Object().Forward(), 1000));
    // Longer than the half second for which a danger has to last, or the silence would prove
    // nothing.
    Seconds(0.7f);
    EXPECT_EQ(Count(Command::PULL_UP), 0) << "whom he pursues isn't ground";
}

TEST_F(CockpitComputer, WarnsOfAMothershipsHullToo) {
    constexpr int Owner = -20;
    rooms.RegisterFakeUser(DynamicServerStub::CreateMothershipPlayer(Owner, 1, tables.motherships, tables.structures));
    // 900 m is within the 1000 m flown in 5 s, so the hull is in reach at once.
    const Vector3 place = player.Object().Position() + Vector3(0, 0, 900);
    Unit& ship =
        creator().CreateMothership(Owner, 0, rooms.GetPlayer(Owner)->Motherships().at(0), MothershipModel::Nimitz,
                                   UnitControlType::MothershipRemote, place, NoRotation);
    // As the ship's child the collider belongs to a unit, like that of the enemy aircraft above,
    // yet this one has to be warned of.
    Wall(place).Object().SetParent(&ship.Object());
    Start();
    Seconds(0.6f);
    EXPECT_GT(Count(Command::PULL_UP), 0);
}

TEST_F(CockpitComputer, WarnsOfEachDanger) {
    player.Doll()->Get<PhysicalAircraft>()->SetEnabled(false);  // the test writes the instruments
    FlightParameters& flight = Flight(player);
    flight.SpeedModulo = 200;
    flight.StallSpeed = 60;
    flight.AngleOfAttack = 0.1f;
    flight.CriticalAngleOfAttack = 0.1f;
    auto& missile = world.Create("Missile").Add<Projectile>();
    auto* gear = player.FindController<AeroplaneChassisController>();

    struct Case {
        std::function<void()> change;
        std::vector<Command> expected;
    };
    // The changes add up: a case starts from what the one before it left. Order counts as well, so
    // at 60 m/s the stall warning has to precede the low speed. An angle equal to the critical 0.1
    // is silent, 0.11 isn't; 120 m/s, twice the stall speed, is too slow, 200 isn't.
    const Case cases[] = {
        {[] {}, {}},
        {[&] { flight.AngleOfAttack = 0.11f; }, {Command::CRITICALANGLE}},
        {[&] { flight.AngleOfAttack = 0, flight.SpeedModulo = 120; }, {Command::LOWSPEED}},
        {[&] { flight.SpeedModulo = 60; }, {Command::STALLWARNING, Command::LOWSPEED}},
        {[&] { flight.SpeedModulo = 200, player.Data()->Battle().RegisterMissile(missile); }, {Command::MISSILE}},
        {[&] {
             player.Data()->Battle().UnregisterMissile(missile);
             gear->SetBlockGears(true);
             gear->SetChassingState(AircraftPartAnimationState::On);
         },
         {Command::CHASSIS}},
        {[&] { gear->SetBlockGears(false); }, {}},
    };
    for (const Case& each : cases) {
        each.change();
        // The first frame takes in the change and its commands are dropped; the second alone is
        // compared, so a warning has to be given once in a frame and no more.
        world.Frame();
        said.clear();
        world.Frame();
        EXPECT_EQ(said, each.expected);
    }

    said.clear();
    // No frame runs before the comparison: both commands have to come straight from the events, in
    // the order of their causes.
    Status(player).SetCurrentFuel(0);
    player.Data()->Battle().RegisterOutcomingHit(MakeHit(500, 1));
    EXPECT_EQ(said, (std::vector{Command::FUELZERO, Command::HIT}));
    player.EventsManager().Die(player);
    // The same two causes after death add nothing, so the count stays at 2.
    Status(player).SetCurrentFuel(0);
    player.Data()->Battle().RegisterOutcomingHit(MakeHit(500, 1));
    EXPECT_EQ(said.size(), 2u);
    missile.Object().Destroy();
    world.Frame();
}

TEST_F(CockpitComputer, TheVoiceRepeatsItselfOnlyNowAndThen) {
    Seconds(5);
    auto& computer = *player.FindController<AeroplaneComputer>();
    // Stopping the voice first means that a sound heard afterwards can only come from this
    // command.
    const auto isHeard = [&](Command command, float delay) {
        voice().Stop();
        computer.ExecuteCommand(command, delay, true);
        return voice().IsPlaying();
    };
    EXPECT_TRUE(isHeard(Command::MISSILE, 1));
    Seconds(0.5f);
    // Refused after 0.5 s of a delay of 1 s. The refusal must not start the wait anew, or the next
    // try at 1 s would fail too.
    EXPECT_FALSE(isHeard(Command::MISSILE, 1));
    Seconds(0.5f);
    EXPECT_TRUE(isHeard(Command::MISSILE, 1));
    computer.ExecuteCommand(Command::PULL_UP, 1, true);  // doesn't interrupt
    EXPECT_FALSE(isHeard(Command::LOWSPEED, 0)) << "has no recording";

    // The second number decides: 0.4 lets the recording be heard and 0.6 doesn't.
    Random::Shared().Script({0, 0.4});  // which recording, and whether at all
    EXPECT_TRUE(isHeard(Command::HIT, 0));
    Random::Shared().Script({0, 0.6});
    EXPECT_FALSE(isHeard(Command::HIT, 0));

    LogCapture log;
    said.clear();
    EXPECT_FALSE(isHeard(Command::RESTORE, 0));
    EXPECT_TRUE(log.Has(LogLevel::Error, "Cant find command: RESTORE"));
    // A command without an entry is logged and stays mute, but the listeners still get it.
    EXPECT_EQ(Count(Command::RESTORE), 1);
}

TEST(ComputerCommands, HaveTextsAndVoices) {
    Assets assets("assets");
    const Localization texts("assets/texts");
    const auto voices = assets.Load<AeroplaneComputerCommands>("settings/CockpitVoice");
    ASSERT_TRUE(voices);
    const AeroplaneComputerCommands silent;
    for (int i = 0; i <= int(Command::RETURNTOBATTLE); i++) {
        const std::string term = ComputerCommandsMethords::AsLocalizeString(Command(i));
        // RETURNTOBATTLE is the one command that has neither a text nor a recording.
        EXPECT_EQ(term.empty(), Command(i) == Command::RETURNTOBATTLE);
        EXPECT_TRUE(term.empty() || texts.Find(term)) << term;
        ASSERT_TRUE(voices->Find(Command(i)));
        EXPECT_EQ(voices->Find(Command(i))->GetRandomVoice() == nullptr, term.empty());
        // Even a table that was never loaded has to hold an entry for each command.
        ASSERT_TRUE(silent.Find(Command(i)));
    }
}

}  // namespace
}  // namespace Corvane::Falvora
