#include "battle/weapons/WeaponController.h"
#include "engine/graphics/ParticleSystem.h"
#include "tests/units/aircraft/AircraftTest.h"
#include "units/aircraft/AeroplaneComputerCommands.h"

// The models of the game itself, each with all that sits on a battle's aircraft.

namespace Corvane::Falvora {
namespace {

class AircraftModels : public AircraftTest, public testing::WithParamInterface<std::string> {
protected:
    AircraftModels() : AircraftTest(GameModels()) {}

    static Assets& GameModels() {
        static Assets models = [] {
            TestModels();
            return Assets(KITE_SOURCE_DIR "/assets");
        }();
        return models;
    }

public:
    static std::vector<std::string> Names() {
        std::vector<std::string> names;
        for (const auto& file : std::filesystem::directory_iterator(KITE_SOURCE_DIR "/assets/Dolls/Planes"))
            names.push_back(file.path().stem().string());
        std::sort(names.begin(), names.end());
        return names;
    }
};

TEST_P(AircraftModels, FliesBurnsSpeaksFiresAndDies) {
    const_cast<AircraftStaticData&>(*tables.data.planes.At(1)).PrefabName = GetParam();
    const_cast<WeaponStaticData&>(*tables.data.weapons.At(2)).PrefabName = "Hail20";
    world.Frames(5);  // the loading screen comes up, and ends what a scene has begun
    LogCapture log;
    const auto item = tables.aircrafts.GetDefaultAircraft(1);
    if (GetParam() == "Saucer") item->Weapons.Remove("1");  // it has but a gun
    Unit& unit = creator().CreateUnit(500, item, UnitControlType::AircraftUser, {0, 1000, 0}, NoRotation);
    for (int i = 0; i < 100 && !unit.Initialized(); ++i) world.Frame();
    Start();
    ASSERT_TRUE(unit.Initialized());
    Spawn(unit, 150);

    IInputController& pilot = *unit.Parts().InputController;
    pilot.SetThrottle(rooms, 1);
    pilot.SetForsage(rooms, true);
    pilot.SetFireCannon(rooms, true);
    Seconds(2);
    EXPECT_GT(Flight(unit).SpeedModulo, 155);

    const AircraftDollDataHolder& model = *unit.AircraftDataHolder();
    EXPECT_FALSE(model.Engines().empty());
    for (const ParticleSystem* flame : unit.Doll()->GetAllBelow<ParticleSystem>())
        if (flame->Object().Name() == "Flame") EXPECT_TRUE(flame->HasEmission());
    for (const AudioSource* sound : {model.EngineAudioSource(), model.ForsageAudioSource(), model.WindAudioSource()}) {
        ASSERT_TRUE(sound);
        EXPECT_TRUE(sound->IsPlaying());
    }
    ASSERT_TRUE(model.ComputerCommandVoices());
    EXPECT_TRUE(model.ComputerCommandVoices()->Find(ComputerCommandType::PULL_UP)->GetRandomVoice());
    for (auto& [weapon, controller] : Status(unit).WeaponControllers)
        EXPECT_TRUE(controller->CurrentWeapon()) << weapon->ResourcesName();

    unit.Suicide(1);
    unit.EventsManager().Destroy(unit);
    Seconds(0.1f);
    for (auto& line : log.Lines()) EXPECT_LT(line.level, LogLevel::Error) << line.text;
}

INSTANTIATE_TEST_SUITE_P(Game, AircraftModels, testing::ValuesIn(AircraftModels::Names()),
                         [](const auto& test) { return test.param; });

}  // namespace
}  // namespace Corvane::Falvora
