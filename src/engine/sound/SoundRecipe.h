#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/Type.h"

namespace Kite {

class SoundClip;

/// A sound written down as a few layers of tone and noise, and rendered in the
/// background or when first needed. So a whole game's sounds are a few kilobytes
/// of text:
///
///     <Sound length="1.5" volume="0.9">
///         <Noise attack="0.002" decay="1.2" lowpass="4000 150" drive="3"/>
///         <Tone wave="Sine" pitch="90 30" decay="0.6" volume="0.8"/>
///     </Sound>
///
/// Where a value may glide, one number holds and two are its way. Times are
/// seconds, pitches hertz.
struct SoundRecipe {
    enum class Wave { Sine, Triangle, Saw, Square, Noise };

    /// A rhythm of steps between blanks: a note ("A2", "C#4"), several at once
    /// ("A2+E3"), "x" at the layer's own pitch, "-" to hold the last, "." for silence.
    struct Rhythm {
        struct Note {
            int step, length;  // counted in beats
            float pitch;       // 0: the layer's own
        };
        std::vector<Note> notes;
        int steps = 0;
        static Rhythm Parse(std::string_view text);
    };

    struct Layer {
        Wave wave = Wave::Sine;
        Vector2 pitch{440};     // glides
        int voices = 1;         // slightly different ones at once
        float spread = 0.005f;  // how different
        Vector2 vibrato{0};     // times a second, depth from 0 to 1
        Vector2 tremolo{0};
        float drive = 0;     // distortion
        Vector2 lowpass{0};  // glides
        Vector2 highpass{0};
        float resonance = 0.7f;
        float start = 0;
        float attack = 0, decay = 0, sustain = 0, release = 0;  // without decay it stays at its full level
        float volume = 1;
        float pan = 0;  // -1 left, 1 right
        Rhythm play;
        float beat = 0.25f;   // seconds of one step
        bool repeat = false;  // the rhythm goes on to the sound's end

        float Envelope(float time, float length) const;
        static void Describe(Type<Layer>& type);
    };

    float length = 1;
    bool loop = false;    // its end flows into its start
    float volume = 0.9f;  // of its loudest place
    Vector2 echo{0};      // after so long comes back so much
    float drive = 0;      // brings quiet places closer to the loud ones
    int rate = 32000;     // samples a second
    std::vector<Layer> tones, noises;
    static void Describe(Type<SoundRecipe>& type);

    std::shared_ptr<SoundClip> Render(std::string name) const;
};

}  // namespace Kite
