#include "presentation/sound/VoiceController.h"

#include "engine/sound/AudioSource.h"
#include "tests/battle/BattleTest.h"

namespace Corvane::Falvora {

namespace {

using VoiceControllerTest = BattleTest;

TEST_F(VoiceControllerTest, TheTowerSaysOneThingAfterTheOtherAndNothingTwice) {
    world.AddPart<SoundOutput>(SoundOutput::Device::Silent);
    Unit& player = Create(500, {}, UnitControlType::AircraftUser);
    Start();
    auto& tower = world.Instantiate<VoiceController>(*TestModels().Load<Template>("Tower"));
    const auto messagesWithin = [&](int frames) {
        int spoken = 0;
        for (int i = 0; i < frames; ++i) {
            world.Frame(0.1f);
            spoken += tower.Get<AudioSource>()->IsPlaying();
        }
        return (spoken + 5) / 10;  // of a second each
    };
    for (int i = 0; i < 3; ++i) tower.PlayVoice(VoiceId::GetBack, true);
    EXPECT_EQ(messagesWithin(50), 2) << "ready to take off, get back";
    EXPECT_EQ(messagesWithin(200), 0);

    player.Data()->Flight()->RadioAltitude = 130.9f;
    EXPECT_EQ(messagesWithin(150), 1) << "too low; not again for 20 seconds";
    player.Data()->Flight()->RadioAltitude = 131;
    EXPECT_EQ(messagesWithin(200), 0);

    rooms.FinishOffline();
    player.Data()->Flight()->RadioAltitude = 130;
    tower.PlayVoice(VoiceId::GetBack, true);
    EXPECT_EQ(messagesWithin(250), 0) << "nobody is called back to a battle that is over";
}

}  // namespace

}  // namespace Corvane::Falvora
