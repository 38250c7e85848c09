#include "engine/sound/AudioSource.h"
#include "presentation/sound/MultitrackController.h"
#include "tests/units/aircraft/AircraftTest.h"
#include "units/targets/TargetInfo.h"

namespace Corvane::Falvora {
namespace {

using MultitrackControllerTest = AircraftTest;

TEST_F(MultitrackControllerTest, TheMusicRisesWithTheFightAndCalmsDownWithThePlayersDeath) {
    sound.mixer = SoundMixer(*Assets("assets").Load<MixerLayout>("settings/Mixer"));
    SceneObject& music = world.Create("Music");
    music.Add<MultitrackController>();
    world.Frame();
    EXPECT_EQ(sound.mixer.CurrentSnapshot(), NameId("Prelude"));
    EXPECT_EQ(sound.mixer.Gain("Drums"), 0) << "from the first beat";

    areFlown = false;
    Unit& player = Fly(500, UnitControlType::AircraftUser);
    EXPECT_EQ(sound.mixer.CurrentSnapshot(), NameId("Battle"));

    Status(player).SetSecondaryWeaponTarget(std::make_shared<TargetInfo>(nullptr));
    world.Frame();
    Status(player).SetSecondaryWeaponTarget(nullptr);
    world.Frames(290, 0.1f);
    EXPECT_EQ(sound.mixer.CurrentSnapshot(), NameId("FullTrack"));
    world.Frames(20, 0.1f);
    EXPECT_EQ(sound.mixer.CurrentSnapshot(), NameId("Battle"));

    player.Suicide(1);
    world.Frames(2);
    EXPECT_EQ(sound.mixer.CurrentSnapshot(), NameId("Prelude"));

    AudioSource& stem = music.Add<AudioSource>();
    stem.clip = std::make_shared<SoundClip>("stem", 8000, 1, std::vector<std::int16_t>(80000, 1000));
    stem.Play();
    rooms.OnBattleFinished(nullptr);
    world.Frames(40, 0.1f);
    EXPECT_FALSE(stem.IsPlaying()) << "now the fanfare sounds";
    world.Frames(20, 0.1f);
    EXPECT_TRUE(stem.IsPlaying());
}

}  // namespace
}  // namespace Corvane::Falvora
