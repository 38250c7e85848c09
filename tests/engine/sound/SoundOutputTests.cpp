#include "engine/sound/SoundOutput.h"

#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>
#include <dlfcn.h>
#include <gtest/gtest.h>

#include <cmath>
#include <cstdlib>
#include <fstream>

#include "engine/base/Log.h"
#include "engine/sound/AudioSource.h"
#include "tests/TestWorld.h"

/// As if somebody had pulled out this headset: the sound library stops all its sources, and says that it is gone.
static ALCdevice* PulledOut = nullptr;
static bool HasNoOther = false;

extern "C" void alcGetIntegerv(ALCdevice* device, ALCenum what, ALCsizei size, ALCint* values) {
    static const auto system = reinterpret_cast<decltype(&alcGetIntegerv)>(dlsym(RTLD_NEXT, "alcGetIntegerv"));
    system(device, what, size, values);
    if (what == ALC_CONNECTED && device == PulledOut) *values = ALC_FALSE;
}

extern "C" ALCdevice* alcLoopbackOpenDeviceSOFT(const ALCchar* name) {
    static const auto system =
        reinterpret_cast<decltype(&alcLoopbackOpenDeviceSOFT)>(dlsym(RTLD_NEXT, "alcLoopbackOpenDeviceSOFT"));
    return HasNoOther ? nullptr : system(name);
}

/// What the sound library would read as it opens the speakers.
static std::string Settings;

extern "C" ALCdevice* alcOpenDevice(const ALCchar*) {
    const char* path = std::getenv("ALSOFT_CONF");
    std::ifstream file(path ? path : "");
    Settings.assign(std::istreambuf_iterator<char>(file), {});
    return nullptr;
}

extern "C" void alGetSourcei(ALuint source, ALenum what, ALint* value) {
    static const auto system = reinterpret_cast<decltype(&alGetSourcei)>(dlsym(RTLD_NEXT, "alGetSourcei"));
    system(source, what, value);
    const bool isPulledOut = PulledOut && alcGetContextsDevice(alcGetCurrentContext()) == PulledOut;
    if (what == AL_SOURCE_STATE && isPulledOut) *value = AL_STOPPED;
}

namespace Kite {
namespace {

constexpr float Frame = 0.02f;

/// A tone of whole waves, so that it loops; `side` -1 turns it upside down.
std::shared_ptr<const SoundClip> Tone(float hertz, float seconds, float side = 1) {
    constexpr int Rate = SoundOutput::RecorderRate;
    std::vector<std::int16_t> samples(std::size_t(seconds * Rate));
    for (std::size_t i = 0; i < samples.size(); ++i) {
        samples[i] = std::int16_t(side * 8000 * std::sin(2 * Pi * hertz * float(i) / Rate));
    }
    return std::make_shared<SoundClip>("tone", Rate, 1, std::move(samples));
}

struct Ears {
    float left = 0, right = 0;  // mean loudness
    float hertz = 0;
};

/// Lets frames pass and listens.
Ears Listen(SoundOutput& output, float seconds) {
    Ears ears;
    float before = 0, waves = 0, count = 0;
    for (float time = 0; time < seconds; time += Frame) {
        output.Update(Frame);
        for (std::size_t i = 0; i < output.Heard().size(); i += 2) {
            float left = output.Heard()[i], right = output.Heard()[i + 1];
            ears.left += left * left;
            ears.right += right * right;
            waves += before < 0 && left + right >= 0;
            before = left + right;
            ++count;
        }
    }
    return {std::sqrt(ears.left / count), std::sqrt(ears.right / count), waves / count * SoundOutput::RecorderRate};
}

struct SoundOutputTest : testing::Test {
    SoundOutput output{SoundOutput::Device::Recorder};
    SoundVoice voice{output};
};

TEST_F(SoundOutputTest, AClipPlaysPausesAndEnds) {
    voice.clip = Tone(400, 0.5f);
    EXPECT_FALSE(voice.IsPlaying());
    voice.Play();
    EXPECT_TRUE(voice.IsPlaying());
    EXPECT_GT(Listen(output, 0.3f).left, 0.05f);
    voice.Pause();
    EXPECT_FALSE(voice.IsPlaying());
    Listen(output, 0.1f);
    EXPECT_LT(Listen(output, 1).left, 0.001f);
    voice.Play();
    Listen(output, 0.1f);
    EXPECT_TRUE(voice.IsPlaying()) << "it goes on where it was";
    Listen(output, 0.2f);
    EXPECT_FALSE(voice.IsPlaying());

    voice.PlayOnce(Tone(400, 0.2f));
    voice.PlayOnce(nullptr);
    EXPECT_TRUE(voice.IsPlaying());
    Listen(output, 0.3f);
    EXPECT_FALSE(voice.IsPlaying());
}

TEST(SilentSoundOutput, SoundsEndOnTimeAndAreNeverMade) {
    SoundOutput output(SoundOutput::Device::Silent);
    SoundVoice voice(output);
    bool isMade = false;
    auto make = [&] { return isMade = true, std::vector<std::int16_t>(SoundOutput::RecorderRate); };
    voice.PlayOnce(std::make_shared<SoundClip>("tone", SoundOutput::RecorderRate, 1, SoundOutput::RecorderRate, make));
    Listen(output, 0.9f);
    EXPECT_TRUE(voice.IsPlaying());
    Listen(output, 0.2f);
    EXPECT_FALSE(voice.IsPlaying());
    EXPECT_FALSE(isMade);
}

TEST_F(SoundOutputTest, AClipThatCanBeMadeAgainIsKeptByTheSoundCardAlone) {
    const auto tone = Tone(400, 1)->Samples();
    std::atomic<int> made = 0;
    voice.clip =
        std::make_shared<SoundClip>("tone", SoundOutput::RecorderRate, 1, tone.size(), [&] { return ++made, tone; });
    EXPECT_EQ(voice.clip->Seconds(), 1);
    voice.Play();
    EXPECT_GT(Listen(output, 0.5f).left, 0);
    EXPECT_EQ(made, 1);
    EXPECT_EQ(voice.clip->Samples(), tone);
    EXPECT_EQ(made, 2);
}

TEST_F(SoundOutputTest, AClipMayBePlayedLouderThanItIs) {
    auto loudnessAt = [&](float volumeScale) {
        voice.PlayOnce(Tone(400, 1), volumeScale);
        Listen(output, 0.1f);
        float loudness = Listen(output, 0.4f).left;
        voice.Stop();
        Listen(output, 0.2f);
        return loudness;
    };
    float plain = loudnessAt(1);
    EXPECT_NEAR(loudnessAt(1.5f), 1.5f * plain, 0.05f * plain);
}

TEST_F(SoundOutputTest, LoopsStartedInOneFrameStayInStep) {
    output.mixer = SoundMixer({.groups = {{"A"}, {"B"}}, .snapshots = {{"All"}, {"OnlyA", {{"B", -80}}}}});
    SoundVoice opposite(output);
    voice.clip = Tone(400, 0.5f);
    opposite.clip = Tone(400, 0.5f, -1);
    opposite.group = "B";
    for (SoundVoice* each : {&voice, &opposite}) {
        each->isLooping = true;
        each->Play();
    }
    EXPECT_LT(Listen(output, 2).left, 1e-4f) << "opposite waves cancel out, sample by sample";
    output.mixer.TransitionTo("OnlyA", 0.5f);
    EXPECT_GT(Listen(output, 3).left, 0.05f);
    output.mixer.TransitionTo("All", 0.5f);
    Listen(output, 0.7f);
    EXPECT_LT(Listen(output, 1).left, 1e-4f);
}

TEST_F(SoundOutputTest, WhoPullsOutHisHeadsetHearsTheSpeakers) {
    voice.clip = Tone(400, 0.5f);
    voice.isLooping = true;
    voice.Play();
    Listen(output, 0.1f);
    PulledOut = alcGetContextsDevice(alcGetCurrentContext());
    Listen(output, 0.1f);
    EXPECT_TRUE(voice.IsPlaying());
    EXPECT_NE(alcGetContextsDevice(alcGetCurrentContext()), PulledOut);
    PulledOut = nullptr;
    EXPECT_GT(Listen(output, 0.5f).left, 0.05f);
}

TEST(Speakers, GiveWayToAHeadsetThatIsPluggedIn) {
    setenv("PULSE_SERVER", "there", false);
    SoundOutput{SoundOutput::Device::Speakers};
    EXPECT_NE(Settings.find("allow-moves = true"), std::string::npos);
}

TEST_F(SoundOutputTest, TheGameDoesntStandStillWhileTheSpeakersGetWhatTheHeadsetPlayed) {
    const auto tone = Tone(400, 0.5f)->Samples();
    std::atomic<int> madeByTheGame = 0;
    const auto make = [&, game = std::this_thread::get_id()] {
        madeByTheGame += std::this_thread::get_id() == game;
        return tone;
    };
    voice.clip = std::make_shared<SoundClip>("tone", SoundOutput::RecorderRate, 1, tone.size(), make);
    voice.isLooping = true;
    voice.Play();
    Listen(output, 0.1f);
    madeByTheGame = 0;
    PulledOut = alcGetContextsDevice(alcGetCurrentContext());
    output.Update(Frame);
    PulledOut = nullptr;
    for (int i = 0; i < 1000 && !alcGetCurrentContext(); ++i) {
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
        output.Update(Frame);
    }
    EXPECT_GT(Listen(output, 0.5f).left, 0.05f);
    EXPECT_EQ(madeByTheGame, 0);
}

TEST_F(SoundOutputTest, WhoPlugsInHisOnlyHeadsetAgainHearsTheGameAgain) {
    voice.clip = Tone(400, 0.5f);
    voice.isLooping = true;
    voice.Play();
    Listen(output, 0.1f);
    PulledOut = alcGetContextsDevice(alcGetCurrentContext());
    HasNoOther = true;
    Listen(output, 12);
    ASSERT_FALSE(alcGetCurrentContext());
    PulledOut = nullptr;
    HasNoOther = false;
    Listen(output, 6);
    ASSERT_TRUE(alcGetCurrentContext());
    EXPECT_GT(Listen(output, 0.5f).left, 0.05f);
}

TEST_F(SoundOutputTest, ASoundComesFromItsPlace) {
    voice.clip = Tone(400, 0.5f);
    voice.isLooping = true;
    voice.spatialBlend = 1;
    voice.rollOff = RollOff::Linear;
    voice.minDistance = 20;
    voice.maxDistance = 1000;
    voice.Play();

    voice.position = {15, 0, 0};
    Ears near = Listen(output, 0.5f);
    EXPECT_GT(near.right, 2 * near.left);
    output.rotation = FromEulerDegrees(0, 180, 0);
    Listen(output, 0.1f);
    Ears turned = Listen(output, 0.5f);
    EXPECT_GT(turned.left, 2 * turned.right);

    voice.position = {510, 0, 0};
    Listen(output, 0.1f);
    EXPECT_NEAR(Listen(output, 0.5f).left / turned.left, 0.5f, 0.01f) << "half way between the distances";
    voice.position = {1001, 0, 0};
    Listen(output, 0.1f);
    EXPECT_EQ(Listen(output, 0.5f).left, 0);
    EXPECT_TRUE(voice.IsPlaying());
    voice.spatialBlend = 0;
    EXPECT_GT(Listen(output, 0.5f).left, 0.05f);
}

TEST_F(SoundOutputTest, WhatComesCloserSoundsHigher) {
    voice.clip = Tone(400, 0.5f);
    voice.isLooping = true;
    voice.spatialBlend = 1;
    voice.position = {0, 0, 100};
    voice.minDistance = 1000, voice.maxDistance = 2000;
    voice.Play();
    struct {
        float voiceSpeed, listenerSpeed, level, hertz;
    } cases[] = {
        {0, 0, 1, 400},
        {-43, 0, 1, 400 * 343 / 300.0f},
        {57, 0, 1, 400 * 343 / 400.0f},
        {0, 34.3f, 1, 440},
        {-43, 0, 0, 400},
        {-600, 0, 1, 800},  // faster than sound
    };
    for (auto& [voiceSpeed, listenerSpeed, level, hertz] : cases) {
        voice.velocity.z = voiceSpeed;
        output.velocity.z = listenerSpeed;
        voice.dopplerLevel = level;
        Listen(output, 0.1f);
        EXPECT_NEAR(Listen(output, 1).hertz, hertz, 4) << voiceSpeed << " " << listenerSpeed;
    }
}

TEST(AudioSource, SoundsWhereItsObjectIsUntilThatIsSwitchedOff) {
    TestWorld world;
    SoundOutput& output = world.AddPart<SoundOutput>(SoundOutput::Device::Recorder);
    auto& ears = world.Create("Camera").Add<AudioListener>();
    auto& source = world.Create("Aircraft").Add<AudioSource>();
    source.clip = Tone(400, 0.5f);
    source.isLooping = true;
    source.spatialBlend = 1;
    source.minDistance = 1000, source.maxDistance = 2000;
    source.Play();

    for (int i = 0; i < 50; ++i) {  // flies away at 57 m/s
        source.Object().SetPosition({0, 0, 1.14f * float(i)});
        ears.Object().SetPosition({0, 0, 0});
        world.Frame(0.02f);
    }
    EXPECT_EQ(output.Heard().size(), 2 * 640u);
    EXPECT_NEAR(source.velocity.z, 57, 0.1f);
    source.Object().SetPosition({500, 0, 0});
    world.Frame(0.02f);
    EXPECT_EQ(source.velocity, ZeroVector) << "a jump is no flight";

    world.application.OnPause(true);
    std::vector<float> heard(output.Heard().begin(), output.Heard().end());
    world.Frame(0.02f);
    EXPECT_TRUE(std::equal(heard.begin(), heard.end(), output.Heard().begin())) << "nothing new";
    world.application.OnPause(false);

    source.Object().SetActive(false);
    EXPECT_FALSE(source.IsPlaying());
    source.playsOnEnable = true;
    source.Object().SetActive(true);
    EXPECT_TRUE(source.IsPlaying());
}

TEST(SoundMixer, ParametersAreDecibelsAlongTheTree) {
    SoundMixer mixer({.groups = {{"Master", "Volume", 0, {{"Music", "Music"}}}}});
    NameId music = mixer.FindGroup("Mus");
    EXPECT_TRUE(mixer.SetParameter("Volume", -20));
    EXPECT_TRUE(mixer.SetParameter("Music", -6));
    EXPECT_EQ(mixer.Parameter("Music"), -6);
    EXPECT_NEAR(mixer.Gain(music), 0.1f * 0.501f, 1e-4f);
    mixer.SetParameter("Volume", -80);
    EXPECT_EQ(mixer.Gain(music), 0);
    EXPECT_EQ(mixer.Gain({}), 1);

    LogCapture log;
    EXPECT_FALSE(mixer.SetParameter("Musik", 0));
    EXPECT_FALSE(mixer.SetParameter("Musik", 0));
    EXPECT_EQ(log.Count(LogLevel::Warning), 1);
    EXPECT_EQ(mixer.Parameter("Musik"), std::nullopt);
}

TEST(SoundMixer, SnapshotsGlideFromWhatIsHeard) {
    SoundMixer mixer({.groups = {{"Drums"}}, .snapshots = {{"Calm", {{"Drums", -80}}}, {"Full"}}});
    NameId drums = "Drums";
    EXPECT_EQ(mixer.Gain(drums), 0);
    mixer.TransitionTo("Full", 5);
    mixer.Advance(2);
    EXPECT_NEAR(mixer.Gain(drums), 0.4f, 1e-5f);
    mixer.TransitionTo("Calm", 5);
    EXPECT_NEAR(mixer.Gain(drums), 0.4f, 1e-5f);
    mixer.Advance(2.5f);
    EXPECT_NEAR(mixer.Gain(drums), 0.2f, 1e-5f);
    mixer.Advance(10);
    EXPECT_EQ(mixer.Gain(drums), 0);
    EXPECT_FALSE(mixer.TransitionTo("", 5));
    EXPECT_EQ(mixer.CurrentSnapshot(), NameId("Calm"));

    LogCapture log;
    SoundMixer wrong({.snapshots = {{"Calm", {{"Drums", -80}}}}});
    EXPECT_TRUE(log.Has(LogLevel::Error, "Drums"));
}

}  // namespace
}  // namespace Kite
