#pragma once

#include <memory>
#include <span>
#include <vector>

#include "engine/base/Math.h"
#include "engine/scene/World.h"
#include "engine/sound/SoundMixer.h"

namespace Kite {

class SoundClip;
class SoundOutput;

/// From `minDistance` on a sound gets quieter, until it is gone at `maxDistance`.
enum class RollOff { Natural, Linear };

/// One thing that makes sounds: a clip of its own, which it starts, pauses and
/// loops, and clips that it plays once, over each other. What is written to the
/// fields is heard from the next frame on, also by what sounds already. It is
/// silent, and plays nothing, until it is connected.
class SoundVoice {
public:
    SoundVoice() = default;
    explicit SoundVoice(SoundOutput& output) { Connect(&output); }
    ~SoundVoice() { Connect(nullptr); }
    SoundVoice(const SoundVoice&) = delete;
    SoundVoice& operator=(const SoundVoice&) = delete;

    void Connect(SoundOutput* output);  // none: stops all

    std::shared_ptr<const SoundClip> clip;  // takes effect with `Play`
    NameId group;                           // of the mixer
    float volume = 1;
    float pitch = 1;  // also the speed
    bool isLooping = false;
    bool isMuted = false;

    float spatialBlend = 0;  // 0: the same everywhere; 1: comes from its place
    Vector3 position{0}, velocity{0};
    float minDistance = 1, maxDistance = 500;
    RollOff rollOff = RollOff::Natural;
    float dopplerLevel = 1;

    /// Starts the clip from its beginning, or goes on where it was paused.
    /// All that are started in one frame begin with the same sample.
    void Play();
    void Pause();
    void Stop();  // also what plays once

    void PlayOnce(std::shared_ptr<const SoundClip> once, float volumeScale = 1);

    /// True while anything of it is heard, from `Play` on; false when paused.
    bool IsPlaying() const;

private:
    friend class SoundOutput;

    enum class State { Paused, Starting, Playing };

    struct Sounding {
        std::shared_ptr<const SoundClip> clip;
        float volumeScale = 1;
        bool isOwnClip = false;  // else played once
        State state = State::Starting;
        float seconds = 0;    // played so far, while no source is taken
        unsigned source = 0;  // of the sound library; none while too far away to be heard
    };

    std::vector<Sounding>::iterator OwnClip();
    void End(Sounding& sounding) const;

    SoundOutput* _output = nullptr;
    std::vector<Sounding> _soundings;
};

/// Plays the voices as the listener hears them. Where there is no sound card it is
/// silent, but all else goes on as if it weren't: sounds end, loops stay in step.
/// Then no sound is ever made from its recipe. When the device goes, such as a headset, all that sounds begins anew on
/// the next one, as soon as there is one and the sounds, which went with the old one, are made again.
/// A world has it as a part, and it falls silent while the application is paused.
class SoundOutput : public FramePart, public Tracked {
public:
    enum class Device { Speakers, Recorder, Silent };

    explicit SoundOutput(Device device);
    ~SoundOutput() override;
    SoundOutput(const SoundOutput&) = delete;
    SoundOutput& operator=(const SoundOutput&) = delete;

    SoundMixer mixer;

    /// The listener's ears.
    Vector3 position{0}, velocity{0};
    Quaternion rotation = NoRotation;
    Ref<Component> listener;  // who moves them

    void SetPaused(bool isPaused);

    /// Once a frame, with the real time that has passed.
    void Update(float seconds);
    void OnDraw() override;

    /// The names of the clips that play now, and are neither too far away nor turned off.
    std::vector<std::string> HeardClips() const;

    /// What the recorder took since the last `Update`: left and right samples in
    /// turn, -1 to 1, `RecorderRate` pairs a second.
    std::span<const float> Heard() const { return _heard; }
    static constexpr int RecorderRate = 32000;

private:
    friend class SoundVoice;

    struct Library;  // what stands on the sound library

    /// How the listener hears a voice now.
    struct Hearing {
        float gain, pitch;
        Vector3 direction;  // in the listener's axes; shorter if it isn't all from one place
    };

    Hearing Hear(const SoundVoice& voice) const;
    void ChangeDevice();
    void Update(SoundVoice& voice, float seconds);
    bool GoOn(const SoundVoice& voice, SoundVoice::Sounding& sounding, const Hearing& hearing, float seconds);

    const Device _device;
    std::unique_ptr<Library> _library;
    std::vector<SoundVoice*> _voices;  // in order of creation
    std::vector<float> _heard;
    float _untilNextTry = 0;  // seconds, while a lost device has no successor
    bool _isPaused = false;
    bool _hearsOfPauses = false;
};

}  // namespace Kite
