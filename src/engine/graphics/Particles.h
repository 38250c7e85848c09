#pragma once

#include <string_view>
#include <vector>

#include "engine/base/Curve.h"
#include "engine/base/Math.h"
#include "engine/graphics/Sprites.h"

namespace Kite {

/// A number that each particle draws anew. Written "2" or "1 3".
struct Range {
    float least = 1, most = 1;

    static Range Parse(std::string_view text);
    float At(float t) const { return least + (most - least) * t; }
    /// In the same proportions with another upper end.
    Range Scaled(float newMost) const { return {most != 0 ? least / most * newMost : newMost, newMost}; }
    bool operator==(const Range&) const = default;
};

/// How a colour changes over a life. Written "0,#ffffff 0.5,#ff8800ff 1,#00000000" (time,colour).
struct LifeColors {
    struct Key {
        float time;
        Color color;
    };
    std::vector<Key> keys;  // none: always white

    static LifeColors Parse(std::string_view text);
    Color At(float time) const;
};

/// Where particles are born and which way they set out; forward is z.
enum class EmitterShape : std::uint8_t { Point, Cone, Sphere, Box, Circle };

/// What an author says about particles. All of it may change while they fly;
/// what a particle draws at its birth it keeps.
struct ParticleSettings {
    // when
    float duration = 5;  // of one round of emission, in seconds
    bool isLooping = true;
    float rate = 10;           // a second
    float rateByDistance = 0;  // for every metre that the emitter moves
    int burst = 0;             // at the start of each round
    int maximum = 500;

    // where
    EmitterShape emitter = EmitterShape::Cone;
    float radius = 0;
    float spread = 15;  // of a cone, in degrees from its middle
    Vector3 box{1};
    bool isInWorldSpace = true;  // else they move with the emitter

    // each one
    Range lifetime{1, 1};
    Range speed{1, 1};
    Range size{1, 1};
    Vector3 sizeByAxis{1};  // width, height, and depth where they lie on the ground
    Range angle{0, 0};      // degrees
    Range spin{0, 0};       // degrees a second
    Color startColor;
    Color startColor2{-1, 0, 0, 0};  // where set, each particle's colour lies between the two
    float inheritsMovement = 0;      // how much of the emitter's own speed they take along

    // on their way
    float gravity = 0;  // 1 falls as things do, below 0 rises
    float drag = 0;     // share of the speed lost in a second
    Vector3 wind{0};
    Curve sizeOverLife;  // times the size at birth, from 0 to 1; without keys it stays
    LifeColors colorOverLife;

    // looks
    SpriteShape look = SpriteShape::Soft;
    SpriteFacing facing = SpriteFacing::Camera;
    float stretch = 0.05f;  // `Movement`: seconds of its way that a particle is long
    bool isAdditive = false;
    // They are the points of one unbroken band, as wide as each is large. None has a `speed` of its own: whoever
    // overtook his neighbour would fold it.
    bool isRibbon = false;
};

/// Particles in memory: they fly, age and can be counted, seen or not.
class Particles {
public:
    explicit Particles(std::uint32_t seed = 1) : _random(seed * 2654435761u | 1) {}

    /// Starts a round of emission.
    void Play();
    /// No new ones; those alive live on to their end.
    void Stop() { _isPlaying = false; }
    void Clear() { _all.clear(); }
    bool IsPlaying() const { return _isPlaying; }
    /// Emits, or still has particles.
    bool IsAlive() const { return _isPlaying || !_all.empty(); }
    int Count() const { return int(_all.size()); }

    /// Switches emission by rate and burst; `Emit` works all the same.
    void SetEmitting(bool isEmitting) { _isEmitting = isEmitting; }
    bool IsEmitting() const { return _isEmitting; }

    /// By hand: the next step leaves them as they are, so that each is seen where it is born, however short it lives.
    void Emit(int count, const ParticleSettings& settings, const Matrix4& emitter);
    void Step(float seconds, const ParticleSettings& settings, const Matrix4& emitter);

    /// Adds what there is to see.
    void Show(std::vector<Billboard>& sprites, const ParticleSettings& settings, const Matrix4& emitter,
              int layer) const;
    void ShowAsRibbon(std::vector<Ribbon>& ribbons, std::vector<RibbonPoint>& points, const ParticleSettings& settings,
                      const Matrix4& emitter, int layer) const;

private:
    struct Particle {
        Vector3 position, velocity;
        Vector3 size;
        float age, lifetime, angle, spin;
        Color color;
        bool isUnseen = false;  // emitted by hand since the last step

        Color ColorNow(const ParticleSettings& settings) const;
        float Growth(const ParticleSettings& settings) const;
    };

    float NextRandom();
    void EmitOne(const ParticleSettings& settings, const Matrix4& emitter, float age);

    std::vector<Particle> _all;  // oldest first
    bool _isPlaying = false;
    bool _isEmitting = true;
    float _time = 0;  // in this round
    float _due = 0;   // part of the next particle
    Vector3 _lastPlace{0};
    Vector3 _movement{0};  // of the emitter, metres a second
    bool _hasLastPlace = false;
    std::uint32_t _random;
};

}  // namespace Kite
