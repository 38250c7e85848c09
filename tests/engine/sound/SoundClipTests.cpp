#include "engine/sound/SoundClip.h"

#include <gtest/gtest.h>

#include <cmath>
#include <cstdlib>
#include <fstream>

#include "engine/base/Log.h"
#include "engine/sound/SoundMixer.h"
#include "tests/TemporaryFolder.h"

namespace Kite {
namespace {

std::string LittleEndian(std::uint64_t value, int bytes) {
    std::string text;
    for (int i = 0; i < bytes; ++i) text += char(value >> 8 * i);
    return text;
}

std::string Wav(int format, int bits, int channels, const std::string& samples) {
    std::string chunks = "WAVEfmt " + LittleEndian(16, 4) + LittleEndian(format, 2) + LittleEndian(channels, 2) +
                         LittleEndian(8000, 4) + LittleEndian(0, 6) + LittleEndian(bits, 2) + "LIST" +
                         LittleEndian(3, 4) + "abc" + std::string(1, 0) +  // a chunk of odd size is padded
                         "data" + LittleEndian(unsigned(samples.size()), 4) + samples;
    return "RIFF" + LittleEndian(unsigned(chunks.size()), 4) + chunks;
}

struct SoundClipTest : FolderTest {
    LogCapture log;

    std::shared_ptr<SoundClip> Load(std::string_view fileName, std::string_view content) {
        std::ofstream(folder / fileName, std::ios::binary) << content;
        log.Clear();
        Assets assets(folder);
        return assets.Load<SoundClip>(fileName.substr(0, fileName.find('.')));
    }
    std::string MessageFor(std::string_view fileName, std::string_view content) {
        return Load(fileName, content) ? "none" : log.Lines().at(0).text;
    }
};

TEST_F(SoundClipTest, RecordingsOfEveryDepthAreRead) {
    struct {
        int format, bits;
        std::string samples;
    } cases[] = {
        {1, 8, "\xC0\x40"},
        {1, 16, {"\x00\x40\x00\xC0", 4}},
        {1, 24, {"\x00\x00\x40\x00\x00\xC0", 6}},
        {3, 32, {"\x00\x00\x00\x3F\x00\x00\x00\xBF", 8}},
    };
    for (auto& [format, bits, samples] : cases) {
        auto clip = Load("Refuel.wav", Wav(format, bits, 2, samples));
        EXPECT_EQ(clip->Name(), "Refuel");
        EXPECT_EQ(clip->Channels(), 2);
        ASSERT_EQ(clip->Samples().size(), 2u);
        EXPECT_NEAR(clip->Samples()[0], 16384, 1) << bits;
        EXPECT_NEAR(clip->Samples()[1], -16384, 1) << bits;
        EXPECT_FLOAT_EQ(clip->Seconds(), 1 / 8000.0f);
    }
}

TEST_F(SoundClipTest, ABrokenFileSaysWhereAndWhy) {
    std::string good = Wav(1, 16, 1, "abcd");
    EXPECT_EQ(MessageFor("a.wav", good), "none");
    for (std::size_t size = 0; size < good.size(); ++size) {
        EXPECT_TRUE(MessageFor("a.wav", good.substr(0, size)).starts_with("a.wav: byte ")) << size;
    }
    EXPECT_EQ(MessageFor("a.wav", "OggS and more"), "a.wav: byte 0: this is no WAV file");
    EXPECT_EQ(MessageFor("a.wav", Wav(1, 16, 0, "abcd")), "a.wav: byte 12: there must be 1 or 2 channels");
    EXPECT_EQ(MessageFor("a.wav", Wav(2, 4, 1, "abcd")),
              "a.wav: byte 12: only plain samples of 8, 16 or 24 bits, or float ones of 32, can be played");

    EXPECT_EQ(MessageFor("b.xml", "<Sound>\n<Tone play='A2 H3'/></Sound>"),
              "b.xml:2: Layer.play: \"H3\" is no note; write A2, C#4, x, - or .");
    EXPECT_EQ(MessageFor("b.xml", "<Sound/>"), "b.xml:1: A sound needs a <Tone> or <Noise>");
    EXPECT_TRUE(MessageFor("b.xml", "<Sound lenght='3'/>").starts_with("b.xml:1: SoundRecipe has no field \"lenght\""));
}

/// How often the sound rises through zero in a stretch of it.
int CountWaves(const SoundClip& clip, float from, float to) {
    int waves = 0;
    for (auto i = std::size_t(from * float(clip.Rate())) + 1; i < std::size_t(to * float(clip.Rate())); ++i) {
        waves += clip.Samples()[i - 1] < 0 && clip.Samples()[i] >= 0;
    }
    return waves;
}

TEST_F(SoundClipTest, ARecipePlaysItsNotesInTime) {
    auto clip = Load("a.xml", "<Sound length='2'><Tone beat='0.5' play='A4 - . A5'/></Sound>");
    EXPECT_FLOAT_EQ(clip->Seconds(), 2);
    EXPECT_NEAR(CountWaves(*clip, 0, 1), 440, 2);
    EXPECT_EQ(CountWaves(*clip, 1.01f, 1.5f), 0);
    EXPECT_NEAR(CountWaves(*clip, 1.5f, 2), 440, 2);
    EXPECT_NEAR(*std::max_element(clip->Samples().begin(), clip->Samples().end()), 0.9f * 32767, 300);
}

TEST_F(SoundClipTest, ALoopHasNoSeam) {
    const char* layers[] = {"<Tone pitch='123.4' lowpass='900' tremolo='3.3 0.5'/>", "<Noise lowpass='200'/>",
                            "<Tone play='A2 . . A2' beat='0.26' attack='0.02' decay='0.5' release='0.3'/>"};
    for (const char* layer : layers) {
        auto clip = Load("a.xml", "<Sound loop='true' echo='0.2 0.5'>" + std::string(layer) + "</Sound>");
        const std::vector<std::int16_t>& samples = clip->Samples();
        int steepest = 0;
        for (std::size_t i = 1; i < samples.size(); ++i) {
            steepest = std::max(steepest, std::abs(samples[i] - samples[i - 1]));
        }
        EXPECT_LE(std::abs(samples.front() - samples.back()), steepest * 5 / 4) << layer;
    }
}

/// The loudness of a stretch.
float LevelOf(std::span<const std::int16_t> samples) {
    double sum = 0;
    for (const double sample : samples) sum += sample * sample;
    return float(std::sqrt(sum / double(samples.size())));
}

TEST_F(SoundClipTest, ASteadyLoopIsAsLoudAtItsStartAsElsewhere) {
    for (const char* layer : {"<Tone wave='Saw' pitch='200' lowpass='900'/>", "<Noise highpass='2000'/>"}) {
        auto clip = Load("a.xml", "<Sound loop='true'>" + std::string(layer) + "</Sound>");
        const std::span<const std::int16_t> samples = clip->Samples();
        EXPECT_NEAR(LevelOf(samples.first(320)) / LevelOf(samples), 1, 0.25f) << layer;  // 10 ms
    }
}

TEST_F(SoundClipTest, NotesWithoutAttackAndReleaseDoNotClick) {
    auto clip = Load("a.xml", "<Sound length='0.9'><Tone wave='Triangle' beat='0.2501' play='A2 . C3 E3'/></Sound>");
    int before = 0, steepest = 0;
    for (int sample : clip->Samples()) steepest = std::max(steepest, std::abs(sample - std::exchange(before, sample)));
    EXPECT_LT(std::max(steepest, std::abs(before)), 1500);
}

TEST_F(SoundClipTest, TheGamesOwnSoundsAreInOrder) {
    Assets assets("assets");
    for (const std::string& path : assets.Paths()) {
        if (path.starts_with("sounds/") && !path.starts_with("sounds/music/")) {
            EXPECT_TRUE(assets.Load<SoundClip>(path)) << path;
        }
    }
    SoundMixer mixer(*assets.Load<MixerLayout>("settings/Mixer"));
    for (const char* name : {"Volume", "Music", "UI", "Voice", "Effects"}) EXPECT_TRUE(mixer.Parameter(name)) << name;
    for (const char* name : {"Default", "Prelude", "Battle", "FullTrack"}) EXPECT_TRUE(mixer.TransitionTo(name, 5));
    EXPECT_EQ(log.Lines().size(), 0u);
}

}  // namespace
}  // namespace Kite
