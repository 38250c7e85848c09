#include "engine/sound/SoundOutput.h"

#define AL_ALEXT_PROTOTYPES
#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>
#if defined(__linux__) && !defined(__ANDROID__)
#include <sys/mman.h>
#include <unistd.h>
#endif

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <unordered_map>

#include "engine/base/BackgroundWork.h"
#include "engine/base/Log.h"
#include "engine/sound/SoundClip.h"

namespace Kite {

namespace {

constexpr float SpeedOfSound = 343;
constexpr float MostDoppler = 2;  // an aircraft may outrun its sound
constexpr float LoudestGain = 4;  // clips may be played louder than they are

/// Asking the sound library to open what isn't there fills the terminal with errors.
bool HasSoundCard() {
#if defined(__linux__) && !defined(__ANDROID__)
    const char* runtime = std::getenv("XDG_RUNTIME_DIR");
    std::string folder = runtime ? runtime : "/nowhere";
    std::error_code ignored;
    return std::getenv("PULSE_SERVER") || std::filesystem::exists("/dev/snd", ignored) ||
           std::filesystem::exists(folder + "/pulse/native", ignored) ||
           std::filesystem::exists(folder + "/pipewire-0", ignored);
#else
    return true;
#endif
}

/// Else the sound library of Debian 12 holds on to the speakers when the player plugs in a headset, and even he himself
/// can't move the game there. It takes this from a file only.
void AllowChangeOfSpeakers() {
#if defined(__linux__) && !defined(__ANDROID__)
    constexpr std::string_view Settings = "[pulse]\nallow-moves = true\n";
    static const int file = memfd_create("sound settings", MFD_CLOEXEC);
    if (file < 0 || pwrite(file, Settings.data(), Settings.size(), 0) != ssize_t(Settings.size())) return;
    setenv("ALSOFT_CONF", ("/proc/self/fd/" + std::to_string(file)).c_str(), false);
#endif
}

float FallOff(const SoundVoice& voice, float distance) {
    float least = std::max(voice.minDistance, 0.01f), most = std::max(voice.maxDistance, least);
    if (distance <= least) return 1;
    if (distance >= most) return 0;
    if (voice.rollOff == RollOff::Linear) return (most - distance) / (most - least);
    constexpr float Edge = 0.2f;  // of the way, where it fades out
    return least / distance * std::min((most - distance) / (Edge * most), 1.0f);
}

}  // namespace

/// The device, its sources and the clips that it holds copies of.
struct SoundOutput::Library {
    ALCdevice* device = nullptr;
    ALCcontext* context = nullptr;
    float unrendered = 0;  // a part of a sample
    std::vector<unsigned> freeSources, starting;

    struct Buffers {
        std::weak_ptr<const SoundClip> clip;
        unsigned asRecorded = 0, mono = 0;
    };
    std::unordered_map<const SoundClip*, Buffers> buffers;

    explicit Library(Device wanted) {
        if (wanted == Device::Silent) return;
        const bool isRecorder = wanted == Device::Recorder;
        if (isRecorder) {
            device = alcLoopbackOpenDeviceSOFT(nullptr);
        } else if (HasSoundCard()) {
            AllowChangeOfSpeakers();
            device = alcOpenDevice(nullptr);
        }
        if (!device) {
            Log::Information("No sound card: the game goes on without sound.");
            return;
        }
        const ALCint recorderFormat[] = {ALC_FORMAT_CHANNELS_SOFT,
                                         ALC_STEREO_SOFT,
                                         ALC_FORMAT_TYPE_SOFT,
                                         ALC_FLOAT_SOFT,
                                         ALC_FREQUENCY,
                                         RecorderRate,
                                         ALC_HRTF_SOFT,
                                         ALC_FALSE,
                                         0};
        const ALCint speakersFormat[] = {ALC_OUTPUT_LIMITER_SOFT, ALC_TRUE, 0};  // many sounds at once don't clip
        context = alcCreateContext(device, isRecorder ? recorderFormat : speakersFormat);
        if (!context) {
            Log::Warning("The sound library does not work: the game goes on without sound.");
            return;
        }
        alcMakeContextCurrent(context);
        alDistanceModel(AL_NONE);  // `Hear` knows better what the game wants
        alDopplerFactor(0);
        if (!isRecorder) BackgroundWork::Shared().Start();
    }

    ~Library() {
        if (context) {
            alcMakeContextCurrent(context);
            for (auto& [clip, each] : buffers) FreeBuffers(each);
            alDeleteSources(int(freeSources.size()), freeSources.data());
            alcMakeContextCurrent(nullptr);
            alcDestroyContext(context);
        }
        if (device) alcCloseDevice(device);
    }

    /// The headset was pulled out, for example. All sources have stopped then, and none plays again.
    bool IsLost() const {
        ALCint isConnected = ALC_TRUE;
        if (context) alcGetIntegerv(device, ALC_CONNECTED, 1, &isConnected);
        return !isConnected;
    }

    static void FreeBuffers(const Buffers& each) {
        if (each.asRecorded) alDeleteBuffers(1, &each.asRecorded);
        if (each.mono) alDeleteBuffers(1, &each.mono);
    }

    unsigned BufferOf(const std::shared_ptr<const SoundClip>& clip, bool mustBeMono) {
        Buffers& found = buffers[clip.get()];
        if (found.clip.lock() != clip) {
            FreeBuffers(found);  // of a clip that lay at the same address
            found = {clip};
        }
        if (clip->Channels() == 1) mustBeMono = false;
        unsigned& buffer = mustBeMono ? found.mono : found.asRecorded;
        if (buffer) return buffer;

        std::erase_if(buffers, [](const auto& entry) {
            if (!entry.second.clip.expired()) return false;
            FreeBuffers(entry.second);
            return true;
        });
        alGenBuffers(1, &buffer);
        const std::vector<std::int16_t>& samples = clip->Samples();
        if (mustBeMono) {
            std::vector<std::int16_t> mixed(samples.size() / 2);
            for (std::size_t i = 0; i < mixed.size(); ++i) {
                mixed[i] = std::int16_t((samples[2 * i] + samples[2 * i + 1]) / 2);
            }
            alBufferData(buffer, AL_FORMAT_MONO16, mixed.data(), int(mixed.size() * 2), clip->Rate());
        } else {
            ALenum format = clip->Channels() == 2 ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16;
            alBufferData(buffer, format, samples.data(), int(samples.size() * 2), clip->Rate());
        }
        clip->ReleaseSamples();
        return buffer;
    }

    /// A source that will play the clip from there on; 0 when all are in use.
    unsigned Start(const std::shared_ptr<const SoundClip>& clip, bool mustBeMono, float seconds) {
        unsigned source = TakeSource();
        if (!source) return 0;
        alSourcei(source, AL_BUFFER, int(BufferOf(clip, mustBeMono)));
        alSourcef(source, AL_SEC_OFFSET, seconds);
        starting.push_back(source);
        return source;
    }

    unsigned TakeSource() {
        unsigned source = 0;
        if (!context) return 0;
        if (!freeSources.empty()) {
            source = freeSources.back();
            freeSources.pop_back();
            return source;
        }
        alGetError();
        alGenSources(1, &source);
        if (alGetError() != AL_NO_ERROR) return 0;
        alSourcei(source, AL_SOURCE_RELATIVE, AL_TRUE);
        alSourcef(source, AL_MAX_GAIN, LoudestGain);
        return source;
    }

    void GiveBack(unsigned source) {
        alcMakeContextCurrent(context);
        alSourceStop(source);
        alSourcei(source, AL_BUFFER, 0);
        std::erase(starting, source);
        freeSources.push_back(source);
    }
};

// The voice: what it is asked becomes sound in the output's next update.

void SoundVoice::Connect(SoundOutput* output) {
    if (output == _output) return;
    Stop();
    if (_output) std::erase(_output->_voices, this);
    _output = output;
    if (_output) _output->_voices.push_back(this);
}

std::vector<SoundVoice::Sounding>::iterator SoundVoice::OwnClip() {
    return std::find_if(_soundings.begin(), _soundings.end(), [](const Sounding& each) { return each.isOwnClip; });
}

void SoundVoice::End(Sounding& sounding) const {
    if (sounding.source) _output->_library->GiveBack(std::exchange(sounding.source, 0));
}

void SoundVoice::Play() {
    auto own = OwnClip();
    if (own != _soundings.end()) {
        if (own->state == State::Paused && own->clip == clip) {
            own->state = State::Starting;
            return;
        }
        End(*own);
        _soundings.erase(own);
    }
    if (clip && _output) _soundings.push_back({.clip = clip, .isOwnClip = true});
}

void SoundVoice::Pause() {
    auto own = OwnClip();
    if (own != _soundings.end()) own->state = State::Paused;
}

void SoundVoice::Stop() {
    for (Sounding& sounding : _soundings) End(sounding);
    _soundings.clear();
}

void SoundVoice::PlayOnce(std::shared_ptr<const SoundClip> once, float volumeScale) {
    if (once && _output) _soundings.push_back({.clip = std::move(once), .volumeScale = volumeScale});
}

bool SoundVoice::IsPlaying() const {
    return std::any_of(_soundings.begin(), _soundings.end(),
                       [](const Sounding& each) { return each.state != State::Paused; });
}

// The output.

SoundOutput::SoundOutput(Device device) : _device(device), _library(std::make_unique<Library>(device)) {}

SoundOutput::~SoundOutput() {
    while (!_voices.empty()) _voices.back()->Connect(nullptr);
}

void SoundOutput::SetPaused(bool isPaused) {
    if (_isPaused == isPaused) return;
    _isPaused = isPaused;
    if (!_library->context || _device == Device::Recorder) return;
    isPaused ? alcDevicePauseSOFT(_library->device) : alcDeviceResumeSOFT(_library->device);
}

SoundOutput::Hearing SoundOutput::Hear(const SoundVoice& voice) const {
    Hearing hearing{voice.isMuted ? 0 : voice.volume * mixer.Gain(voice.group), voice.pitch, Axis::Forward};
    float blend = Clamp01(voice.spatialBlend);
    Vector3 way = voice.position - position;
    if (blend > 0 && IsFinite(way)) {
        Vector3 towards = Normalize(way);
        hearing.gain *= Lerp(1, FallOff(voice, Length(way)), blend);
        hearing.direction = Lerp(Axis::Forward, Inverse(rotation) * towards, blend);
        float listenerSpeed = Dot(velocity, towards) * voice.dopplerLevel;
        float voiceSpeed = Dot(voice.velocity, towards) * voice.dopplerLevel;
        float doppler = std::max(SpeedOfSound + listenerSpeed, 0.0f) / std::max(SpeedOfSound + voiceSpeed, 1.0f);
        hearing.pitch *= Lerp(1, std::clamp(doppler, 1 / MostDoppler, MostDoppler), blend);
    }
    hearing.gain = std::isfinite(hearing.gain) ? std::max(hearing.gain, 0.0f) : 0;
    hearing.pitch = std::isfinite(hearing.pitch) ? std::clamp(hearing.pitch, 0.01f, 8.0f) : 1;
    return hearing;
}

std::vector<std::string> SoundOutput::HeardClips() const {
    std::vector<std::string> names;
    for (const SoundVoice* voice : _voices) {
        for (const auto& sounding : voice->_soundings)
            if (sounding.state == SoundVoice::State::Playing && Hear(*voice).gain > 0)
                names.push_back(sounding.clip->Name());
    }
    return names;
}

void SoundOutput::OnDraw() {
    if (!std::exchange(_hearsOfPauses, true)) {
        World::Current().application.OnPause.Subscribe(this, &SoundOutput::SetPaused);
    }
    Update(Time::UnscaledDelta());
}

void SoundOutput::Update(float seconds) {
    if (_isPaused) return;
    const bool triesAgain = _untilNextTry > 0 && (_untilNextTry -= seconds) <= 0;
    if (triesAgain || _library->IsLost()) ChangeDevice();
    if (_library->context) alcMakeContextCurrent(_library->context);
    mixer.Advance(seconds);
    for (SoundVoice* voice : _voices) {
        if (!voice->_soundings.empty()) Update(*voice, seconds);
    }
    if (!_library->starting.empty()) {
        alSourcePlayv(int(_library->starting.size()), _library->starting.data());
        _library->starting.clear();
    }
    if (_device == Device::Recorder && _library->context) {
        _library->unrendered += seconds * RecorderRate;
        auto samples = std::size_t(std::max(_library->unrendered, 0.0f));
        _library->unrendered -= float(samples);
        _heard.resize(samples * 2);
        alcRenderSamplesSOFT(_library->device, _heard.data(), int(samples));
    }
}

void SoundOutput::ChangeDevice() {
    bool isReady = true;  // else the game would stand still while the music is made again
    for (SoundVoice* voice : _voices) {
        for (auto& sounding : voice->_soundings) {
            voice->End(sounding);
            isReady &= sounding.clip->PrepareSamples();
        }
    }
    _library = std::make_unique<Library>(isReady ? _device : Device::Silent);
    constexpr float SecondsBetweenTries = 5;  // the system's sound may itself be starting anew
    constexpr float NextFrame = 0.001f;
    _untilNextTry = _library->context ? 0 : isReady ? SecondsBetweenTries : NextFrame;
}

void SoundOutput::Update(SoundVoice& voice, float seconds) {
    Hearing hearing = Hear(voice);
    auto& soundings = voice._soundings;
    for (std::size_t i = 0; i < soundings.size();) {
        if (GoOn(voice, soundings[i], hearing, seconds)) {
            ++i;
        } else {
            voice.End(soundings[i]);
            soundings.erase(soundings.begin() + i);
        }
    }
}

bool SoundOutput::GoOn(const SoundVoice& voice, SoundVoice::Sounding& sounding, const Hearing& hearing, float seconds) {
    using State = SoundVoice::State;
    bool isFar = voice.spatialBlend >= 1 && Distance(voice.position, position) >= voice.maxDistance;
    bool isLooping = voice.isLooping && sounding.isOwnClip;
    if (sounding.source && (isFar || sounding.state == State::Paused)) {
        alGetSourcef(sounding.source, AL_SEC_OFFSET, &sounding.seconds);
        voice.End(sounding);
    }
    if (sounding.state == State::Paused) return true;
    bool isStarting = std::exchange(sounding.state, State::Playing) == State::Starting;

    if (!sounding.source && !isFar) {
        sounding.source = _library->Start(sounding.clip, voice.spatialBlend > 0, sounding.seconds);
        isStarting |= sounding.source != 0;
    }
    if (!sounding.source) {  // it goes on unheard
        float length = sounding.clip->Seconds();
        if (!isStarting) sounding.seconds += seconds * hearing.pitch;
        if (isLooping) sounding.seconds = std::fmod(sounding.seconds, length);
        return sounding.seconds < length;
    }

    alSourcei(sounding.source, AL_LOOPING, isLooping);
    alSourcef(sounding.source, AL_GAIN, hearing.gain * sounding.volumeScale);
    alSourcef(sounding.source, AL_PITCH, hearing.pitch);
    alSource3f(sounding.source, AL_POSITION, hearing.direction.x, hearing.direction.y, -hearing.direction.z);
    ALint state = AL_PLAYING;
    if (!isStarting) alGetSourcei(sounding.source, AL_SOURCE_STATE, &state);
    return state != AL_STOPPED || _library->IsLost();
}

}  // namespace Kite
