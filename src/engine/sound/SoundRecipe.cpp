#include "engine/sound/SoundRecipe.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <limits>
#include <optional>
#include <sstream>

#include "engine/base/Math.h"
#include "engine/sound/SoundClip.h"

namespace Kite {

namespace {

constexpr int StepSamples = 16;  // pitch, filters and envelope move in steps this short
constexpr float SeamSeconds = 0.2f;
constexpr float ShortestAttack = 0.002f, ShortestRelease = 0.008f;  // what jumps would click
constexpr float ShortestSound = 0.01f, LongestSound = 120;

/// One note as it is rendered.
struct RecipeNote {
    float start, length;
    float transpose;  // factor of the layer's pitch
};

/// Pitches and filters glide evenly to the ear.
float GlideAt(Vector2 glide, float share) {
    if (glide.x == glide.y || glide.x <= 0 || glide.y <= 0) return glide.x;
    return glide.x * std::pow(glide.y / glide.x, Clamp01(share));
}

/// Hertz of "A4", "C#3" or "Eb5".
std::optional<float> PitchOfNote(std::string_view note) {
    constexpr std::string_view Letters = "C D EF G A B";  // by semitone
    if (note.size() < 2 || note[0] == ' ') return std::nullopt;
    std::size_t semitone = Letters.find(note[0]);
    if (semitone == std::string_view::npos) return std::nullopt;
    int shift = note[1] == '#' ? 1 : note[1] == 'b' ? -1 : 0;
    std::string_view octave = note.substr(shift == 0 ? 1 : 2);
    if (octave.size() != 1 || octave[0] < '0' || octave[0] > '8') return std::nullopt;
    int fromA4 = int(semitone) + shift - 9 + 12 * (octave[0] - '4');
    return 440 * std::exp2(float(fromA4) / 12);
}

/// A filter that can be moved while it sounds: state variable, with trapezoidal steps.
class MovingFilter {
public:
    void Tune(float hertz, float resonance, int rate) {
        float g = std::tan(Pi * std::clamp(hertz, 10.0f, 0.45f * float(rate)) / float(rate));
        _k = 1 / std::max(resonance, 0.3f);
        _a1 = 1 / (1 + g * (g + _k));
        _a2 = g * _a1;
        _a3 = g * _a2;
    }

    /// What lies below the pitch; `above` gets what lies above it.
    float Pass(float in, float& above) {
        float v3 = in - _s2;
        float band = _a1 * _s1 + _a2 * v3;
        float below = _s2 + _a2 * _s1 + _a3 * v3;
        _s1 = 2 * band - _s1;
        _s2 = 2 * below - _s2;
        above = in - _k * band - below;
        return below;
    }

private:
    float _k = 1, _a1 = 0, _a2 = 0, _a3 = 0, _s1 = 0, _s2 = 0;
};

/// Rounds off the jump of a saw or square wave, which would ring otherwise.
float SmoothJump(float phase, float step) {
    if (phase < step) {
        float t = phase / step;
        return t + t - t * t - 1;
    }
    if (phase > 1 - step) {
        float t = (phase - 1) / step;
        return t * t + t + t + 1;
    }
    return 0;
}

/// Renders the layers one note after the other and mixes them.
class SoundRenderer {
public:
    explicit SoundRenderer(const SoundRecipe& recipe)
        : _recipe(recipe),
          _rate(std::clamp(recipe.rate, 8000, 48000)),
          _length(std::clamp(recipe.length, ShortestSound, LongestSound)),
          _size(std::size_t(_length * float(_rate))) {}

    int Rate() const { return _rate; }
    std::size_t Size() const { return _size; }

    std::vector<std::int16_t> Render(int channels) {
        for (int i = 0; i < channels; ++i) _mix[i].assign(_size, 0);
        for (const std::vector<Layer>* layers : {&_recipe.tones, &_recipe.noises}) {
            for (const Layer& layer : *layers) RenderLayer(layer, layers == &_recipe.noises, channels);
        }
        float loudest = 1e-6f;
        for (int i = 0; i < channels; ++i) {
            if (_recipe.echo.y > 0) Echo(_mix[i]);
            if (_recipe.drive > 0) Compress(_mix[i]);
            if (!_recipe.loop) FadeOut(_mix[i]);
            for (float value : _mix[i]) loudest = std::max(loudest, std::abs(value));
        }
        std::vector<std::int16_t> samples(_size * channels);
        float scale = 32767 * Clamp01(_recipe.volume) / loudest;
        for (std::size_t i = 0; i < samples.size(); ++i) {
            samples[i] = std::int16_t(_mix[i % channels][i / channels] * scale);
        }
        return samples;
    }

private:
    using Layer = SoundRecipe::Layer;
    using Wave = SoundRecipe::Wave;

    void RenderLayer(Layer layer, bool isNoise, int channels) {
        // what sounds from end to end must hide the seam of a loop
        _isSteady = _recipe.loop && layer.play.steps == 0 && layer.start == 0 && layer.attack == 0 &&
                    layer.decay == 0 && layer.release == 0;
        if (!_isSteady) {
            layer.attack = std::max(layer.attack, ShortestAttack);
            layer.release = std::max(layer.release, ShortestRelease);
        }
        for (const RecipeNote& note : NotesOf(layer)) {
            RenderNote(layer, isNoise ? Wave::Noise : layer.wave, note);
            if (_isSteady) HideSeam(isNoise);
            MixNote(layer, std::size_t(note.start * float(_rate)), channels);
        }
    }

    std::vector<RecipeNote> NotesOf(const Layer& layer) const {
        std::vector<RecipeNote> notes;
        float start = std::max(layer.start, 0.0f), beat = std::max(layer.beat, 0.01f);
        if (layer.play.steps == 0) {
            if (start < _length) notes.push_back({start, _length - start, 1});
            return notes;
        }
        constexpr float Rounding = 0.001f;
        float rhythm = beat * float(layer.play.steps);
        do {
            for (const SoundRecipe::Rhythm::Note& note : layer.play.notes) {
                float at = start + beat * float(note.step);
                if (at >= _length) continue;
                notes.push_back(
                    {at, beat * float(note.length), note.pitch > 0 ? note.pitch / std::max(layer.pitch.x, 1.0f) : 1});
            }
            start += rhythm;
        } while (layer.repeat && start + rhythm < _length + Rounding);
        return notes;
    }

    void RenderNote(const Layer& layer, Wave wave, const RecipeNote& note) {
        float seconds = note.length + std::clamp(layer.release, 0.0f, LongestSound);
        if (_isSteady) seconds += std::min(SeamSeconds, _length / 4);
        _note.assign(std::size_t(seconds * float(_rate)), 0);
        int voices = std::clamp(layer.voices, 1, 8);
        for (int voice = 0; voice < voices; ++voice) {
            float place = voices == 1 ? 0 : 2 * float(voice) / float(voices - 1) - 1;
            AddVoice(layer, wave, note, 1 + layer.spread * place, float(voice) / float(voices));
        }
        Shape(layer, note);
    }

    void AddVoice(const Layer& layer, Wave wave, const RecipeNote& note, float detune, float phase) {
        float vibratoRate = InLoop(layer.vibrato.x);
        for (std::size_t begin = 0; begin < _note.size(); begin += StepSamples) {
            float time = float(begin) / float(_rate);
            float hertz = InLoop(GlideAt(layer.pitch, time / note.length) * note.transpose * detune);
            hertz *= 1 + layer.vibrato.y * std::sin(2 * Pi * vibratoRate * time);
            float step = std::clamp(hertz / float(_rate), 0.0f, 0.5f);
            std::size_t end = std::min(begin + StepSamples, _note.size());
            for (std::size_t i = begin; i < end; ++i) {
                _note[i] += Oscillate(wave, phase, step);
                phase += step;
                if (phase >= 1) phase -= 1;
            }
        }
    }

    float Oscillate(Wave wave, float phase, float step) {
        switch (wave) {
            case Wave::Sine:
                return std::sin(2 * Pi * phase);
            case Wave::Triangle:
                return 4 * std::abs(phase - 0.5f) - 1;
            case Wave::Saw:
                return 2 * phase - 1 - SmoothJump(phase, step);
            case Wave::Square: {
                float half = phase < 0.5f ? phase + 0.5f : phase - 0.5f;
                return (phase < 0.5f ? 1.0f : -1.0f) + SmoothJump(phase, step) - SmoothJump(half, step);
            }
            case Wave::Noise:
                break;
        }
        _random ^= _random << 13;
        _random ^= _random >> 17;
        _random ^= _random << 5;
        return float(std::int32_t(_random)) / 2147483648.0f;
    }

    /// Distortion, filters, tremolo and envelope.
    void Shape(const Layer& layer, const RecipeNote& note) {
        MovingFilter lowpass, highpass;
        float tremoloRate = InLoop(layer.tremolo.x);
        // a steady sound goes on beyond its end, for the seam
        float held = _isSteady ? std::numeric_limits<float>::max() : note.length;
        float level = layer.Envelope(0, held);
        for (std::size_t begin = 0; begin < _note.size(); begin += StepSamples) {
            float time = float(begin) / float(_rate), share = time / note.length;
            if (layer.lowpass.x > 0) lowpass.Tune(GlideAt(layer.lowpass, share), layer.resonance, _rate);
            if (layer.highpass.x > 0) highpass.Tune(GlideAt(layer.highpass, share), layer.resonance, _rate);

            float nextTime = time + float(StepSamples) / float(_rate);
            float nextLevel = layer.Envelope(nextTime, held) *
                              (1 - layer.tremolo.y * (0.5f - 0.5f * std::cos(2 * Pi * tremoloRate * nextTime)));
            std::size_t end = std::min(begin + StepSamples, _note.size());
            for (std::size_t i = begin; i < end; ++i) {
                float value = _note[i], above = 0;
                if (layer.drive > 0) value = std::tanh(value * (1 + layer.drive));
                if (layer.lowpass.x > 0) value = lowpass.Pass(value, above);
                if (layer.highpass.x > 0) {
                    highpass.Pass(value, above);
                    value = above;
                }
                level += (nextLevel - level) / float(end - i);
                _note[i] = value * level * layer.volume;
            }
        }
    }

    /// A steady sound that loops must go through whole waves.
    float InLoop(float hertz) const {
        if (!_isSteady || hertz <= 0) return hertz;
        return std::max(std::round(hertz * _length), 1.0f) / _length;
    }

    /// Blends what goes on after the end into the start.
    void HideSeam(bool isNoise) {
        std::size_t seam = _note.size() - std::min(_size, _note.size());
        for (std::size_t i = 0; i < seam; ++i) {
            float in = float(i) / float(seam), out = 1 - in;
            if (isNoise) in = std::sqrt(in), out = std::sqrt(out);  // unlike sounds add up to less
            _note[i] = _note[i] * in + _note[_size + i] * out;
        }
        _note.resize(_note.size() - seam);
    }

    void MixNote(const Layer& layer, std::size_t start, int channels) {
        for (int channel = 0; channel < channels; ++channel) {
            float side = channel == 0 ? -layer.pan : layer.pan;
            float gain = channels == 1 ? 1 : std::sqrt(0.5f + 0.5f * std::clamp(side, -1.0f, 1.0f));
            for (std::size_t i = 0; i < _note.size(); ++i) {
                std::size_t at = start + i;
                if (at >= _size) {
                    if (!_recipe.loop) break;
                    at %= _size;
                }
                _mix[channel][at] += _note[i] * gain;
            }
        }
    }

    void Echo(std::vector<float>& channel) {
        std::size_t delay = std::clamp<std::size_t>(std::size_t(_recipe.echo.x * float(_rate)), 1, _size - 1);
        float share = std::min(_recipe.echo.y, 0.9f);
        std::vector<float> dry = channel;
        int rounds = _recipe.loop ? 3 : 1;  // the last echoes come back at the start
        for (int round = 0; round < rounds; ++round) {
            for (std::size_t i = _recipe.loop ? 0 : delay; i < _size; ++i) {
                channel[i] = dry[i] + share * channel[i >= delay ? i - delay : i + _size - delay];
            }
        }
    }

    /// What still sounds at the end isn't cut off.
    void FadeOut(std::vector<float>& channel) const {
        const std::size_t count = std::min(std::size_t(ShortestRelease * float(_rate)), _size);
        for (std::size_t i = 0; i < count; ++i) channel[_size - 1 - i] *= float(i) / float(count);
    }

    void Compress(std::vector<float>& channel) {
        float loudest = 1e-6f;
        for (float value : channel) loudest = std::max(loudest, std::abs(value));
        for (float& value : channel) value = std::tanh(value / loudest * (1 + _recipe.drive));
    }

    const SoundRecipe& _recipe;
    int _rate;
    float _length;
    std::size_t _size;
    bool _isSteady = false;
    std::vector<float> _note;
    std::vector<float> _mix[2];
    std::uint32_t _random = 0x2545F491;
};

}  // namespace

float SoundRecipe::Layer::Envelope(float time, float length) const {
    constexpr float Fall = 5;  // leaves less than a hundredth after the given time
    if (time < attack) return time / attack;
    float held = std::min(time, length) - attack;
    float level = decay > 0 ? sustain + (1 - sustain) * std::exp(-Fall * std::max(held, 0.0f) / decay) : 1;
    if (time <= length) return level;
    return release > 0 ? level * std::exp(-Fall * (time - length) / release) : 0;
}

SoundRecipe::Rhythm SoundRecipe::Rhythm::Parse(std::string_view text) {
    Rhythm rhythm;
    std::size_t chord = 0;  // how many notes sound now
    std::istringstream words{std::string(text)};
    for (std::string word; words >> word; ++rhythm.steps) {
        if (word == "-") {
            for (std::size_t i = 0; i < chord; ++i) ++rhythm.notes[rhythm.notes.size() - 1 - i].length;
            continue;
        }
        chord = 0;
        if (word == ".") continue;
        std::istringstream notes(word);
        for (std::string note; std::getline(notes, note, '+'); ++chord) {
            std::optional<float> pitch = note == "x" ? 0 : PitchOfNote(note);
            if (!pitch) throw ArgumentError("\"" + note + "\" is no note; write A2, C#4, x, - or .");
            rhythm.notes.push_back({rhythm.steps, 1, *pitch});
        }
    }
    return rhythm;
}

void SoundRecipe::Layer::Describe(Type<Layer>& type) {
    type.Fields<&Layer::wave, &Layer::pitch, &Layer::voices, &Layer::spread, &Layer::vibrato, &Layer::tremolo,
                &Layer::drive, &Layer::lowpass, &Layer::highpass, &Layer::resonance, &Layer::start, &Layer::attack,
                &Layer::decay, &Layer::sustain, &Layer::release, &Layer::volume, &Layer::pan, &Layer::play,
                &Layer::beat, &Layer::repeat>();
}

void SoundRecipe::Describe(Type<SoundRecipe>& type) {
    type.Fields<&SoundRecipe::length, &SoundRecipe::loop, &SoundRecipe::volume, &SoundRecipe::echo, &SoundRecipe::drive,
                &SoundRecipe::rate>();
    type.Field<&SoundRecipe::tones>("Tone");
    type.Field<&SoundRecipe::noises>("Noise");
}

std::shared_ptr<SoundClip> SoundRecipe::Render(std::string name) const {
    auto isAside = [](const Layer& layer) { return layer.pan != 0; };
    bool isStereo =
        std::any_of(tones.begin(), tones.end(), isAside) || std::any_of(noises.begin(), noises.end(), isAside);
    int channels = isStereo ? 2 : 1;
    SoundRenderer renderer(*this);
    return std::make_shared<SoundClip>(std::move(name), renderer.Rate(), channels,
                                       renderer.Size() * std::size_t(channels),
                                       [recipe = *this, channels] { return SoundRenderer(recipe).Render(channels); });
}

}  // namespace Kite
