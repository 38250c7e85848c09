#include "engine/graphics/Particles.h"

#include <charconv>
#include <string>
#include <utility>

#include "engine/base/Errors.h"
#include "engine/graphics/Colors.h"

namespace Kite {

namespace {

constexpr float FallAcceleration = 9.81f;

std::vector<std::string_view> SplitLifeText(std::string_view text) {
    std::vector<std::string_view> parts;
    for (std::size_t at = text.find_first_not_of(' '); at != std::string_view::npos;
         at = text.find_first_not_of(' ', at)) {
        std::size_t end = std::min(text.find(' ', at), text.size());
        parts.push_back(text.substr(at, end - at));
        at = end;
    }
    return parts;
}

float ReadLifeNumber(std::string_view text, std::string_view whole) {
    float number = 0;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (error != std::errc() || end != text.data() + text.size() || !std::isfinite(number)) {
        throw ArgumentError("\"" + std::string(text) + "\" in \"" + std::string(whole) + "\" is not a number");
    }
    return number;
}

/// Fades a ribbon from its first point on over as far as it is wide. Else it would end like a cut tape.
template <class Point>
void SoftenEnd(Point point, Point end) {
    float way = 0;
    for (Point last = point; point != end; last = point++) {
        way += Distance(last->position, point->position);
        const float share = way / std::max(point->width, 0.01f);
        if (share >= 1) return;
        const auto alpha = std::uint32_t(float(point->rgba >> 24) * share);
        point->rgba = (point->rgba & 0x00ffffff) | alpha << 24;
    }
}

}  // namespace

Range Range::Parse(std::string_view text) {
    auto parts = SplitLifeText(text);
    if (parts.empty() || parts.size() > 2)
        throw ArgumentError("\"" + std::string(text) + "\" should be one number or two");
    float least = ReadLifeNumber(parts.front(), text);
    return {least, ReadLifeNumber(parts.back(), text)};
}

LifeColors LifeColors::Parse(std::string_view text) {
    LifeColors colors;
    for (std::string_view part : SplitLifeText(text)) {
        std::size_t comma = std::min(part.find(','), part.size() - 1);
        float time = ReadLifeNumber(part.substr(0, comma), text);
        if (!colors.keys.empty() && time < colors.keys.back().time) {
            throw ArgumentError("The times in \"" + std::string(text) + "\" should grow");
        }
        auto color = ParseModelColor(part.substr(comma + 1));
        if (!color) throw ArgumentError("\"" + std::string(part) + "\" should be a time, a comma and a colour");
        colors.keys.push_back({time, *color});
    }
    return colors;
}

Color LifeColors::At(float time) const {
    if (keys.empty()) return {};
    if (time <= keys.front().time) return keys.front().color;
    for (std::size_t i = 1; i < keys.size(); ++i) {
        if (time > keys[i].time) continue;
        return Lerp(keys[i - 1].color, keys[i].color, InverseLerp(keys[i - 1].time, keys[i].time, time));
    }
    return keys.back().color;
}

float Particles::NextRandom() {
    _random ^= _random << 13;
    _random ^= _random >> 17;
    _random ^= _random << 5;
    return float(_random >> 8) / float(1 << 24);
}

void Particles::Play() {
    _isPlaying = true;
    _time = 0;
    _due = 0;
    _hasLastPlace = false;
}

void Particles::Emit(int count, const ParticleSettings& settings, const Matrix4& emitter) {
    const std::size_t first = _all.size();
    for (int i = 0; i < count; ++i) EmitOne(settings, emitter, 0);
    for (std::size_t i = first; i < _all.size(); ++i) _all[i].isUnseen = true;
}

void Particles::EmitOne(const ParticleSettings& settings, const Matrix4& emitter, float age) {
    if (Count() >= settings.maximum) return;

    Vector3 place(0), direction = Axis::Forward;
    float around = NextRandom() * 2 * Pi, outward = NextRandom();
    switch (settings.emitter) {
        case EmitterShape::Point:
        case EmitterShape::Sphere: {
            float z = NextRandom() * 2 - 1, ring = std::sqrt(1 - z * z);
            direction = {ring * std::cos(around), ring * std::sin(around), z};
            if (settings.emitter == EmitterShape::Sphere) place = direction * settings.radius * std::cbrt(outward);
            break;
        }
        case EmitterShape::Cone: {
            float share = std::sqrt(outward), lean = share * settings.spread / DegreesPerRadian;
            place = Vector3(std::cos(around), std::sin(around), 0) * settings.radius * share;
            direction = {std::sin(lean) * std::cos(around), std::sin(lean) * std::sin(around), std::cos(lean)};
            break;
        }
        case EmitterShape::Box:
            place = (Vector3(outward, NextRandom(), NextRandom()) - 0.5f) * settings.box;
            break;
        case EmitterShape::Circle:  // outwards on the ground
            direction = {std::cos(around), 0, std::sin(around)};
            place = direction * settings.radius;
            break;
    }

    Particle particle;
    particle.velocity = settings.isRibbon ? ZeroVector : direction * settings.speed.At(NextRandom());
    if (settings.isInWorldSpace) {
        // The emitter's own size shapes the place and the speed but not the size of what it emits.
        place = Vector3(emitter * Vector4(place, 1)) - _movement * age;
        particle.velocity = Vector3(emitter * Vector4(particle.velocity, 0)) + _movement * settings.inheritsMovement;
    }
    particle.position = place + particle.velocity * age;
    particle.size = settings.sizeByAxis * settings.size.At(NextRandom());
    particle.lifetime = std::max(settings.lifetime.At(NextRandom()), 0.001f);
    particle.age = age;
    particle.angle = settings.angle.At(NextRandom()) / DegreesPerRadian;
    particle.spin = settings.spin.At(NextRandom()) / DegreesPerRadian;
    bool hasSecondColor = settings.startColor2.r >= 0;
    particle.color =
        hasSecondColor ? Lerp(settings.startColor, settings.startColor2, NextRandom()) : settings.startColor;
    _all.push_back(particle);
}

void Particles::Step(float seconds, const ParticleSettings& settings, const Matrix4& emitter) {
    if (seconds <= 0) return;
    Vector3 place(emitter[3]);
    Vector3 way = _hasLastPlace ? place - _lastPlace : Vector3(0);
    _movement = way / seconds;
    _lastPlace = place;
    _hasLastPlace = true;

    // Those that live move first, so that a new one starts where it is born.
    Vector3 pull = settings.wind - Vector3(0, settings.gravity * FallAcceleration, 0);
    float kept = std::exp(-settings.drag * seconds);
    for (Particle& particle : _all) {
        if (std::exchange(particle.isUnseen, false)) continue;
        particle.age += seconds;
        particle.velocity = (particle.velocity + pull * seconds) * kept;
        particle.position += particle.velocity * seconds;
        particle.angle += particle.spin * seconds;
    }
    std::erase_if(_all, [](const Particle& particle) { return particle.age >= particle.lifetime; });

    if (!_isPlaying) return;
    float before = _time;
    _time += seconds;
    if (_isEmitting) {
        for (int i = 0; before == 0 && i < settings.burst; ++i) EmitOne(settings, emitter, 0);
        float emitted = settings.rate * seconds + settings.rateByDistance * Length(way);
        _due += emitted;
        int count = std::min(int(_due), settings.maximum);
        _due -= std::floor(_due);
        // spread over the time that has passed, so that a fast emitter leaves an even line
        for (int i = count; i-- > 0;) EmitOne(settings, emitter, seconds * (float(i) + _due) / emitted);
    }
    if (_time < settings.duration) return;
    if (settings.isLooping) {
        _time = 0;
    } else {
        _isPlaying = false;
    }
}

Color Particles::Particle::ColorNow(const ParticleSettings& settings) const {
    Color aged = settings.colorOverLife.At(age / lifetime);
    return {aged.r * color.r, aged.g * color.g, aged.b * color.b, aged.a * color.a};
}

float Particles::Particle::Growth(const ParticleSettings& settings) const {
    return settings.sizeOverLife.Keys().empty() ? 1 : settings.sizeOverLife.At(age / lifetime);
}

void Particles::ShowAsRibbon(std::vector<Ribbon>& ribbons, std::vector<RibbonPoint>& points,
                             const ParticleSettings& settings, const Matrix4& emitter, int layer) const {
    const auto first = std::uint32_t(points.size());
    const auto add = [&](const Particle& particle) {
        Vector3 place = settings.isInWorldSpace ? particle.position : Vector3(emitter * Vector4(particle.position, 1));
        points.push_back({place, particle.size.x * particle.Growth(settings), PackColor(particle.ColorNow(settings))});
    };
    for (const Particle& particle : _all) add(particle);
    const bool hangsOnEmitter = _isPlaying && _isEmitting && !_all.empty();
    if (hangsOnEmitter) {
        Particle head = _all.back();
        head.position = settings.isInWorldSpace ? Vector3(emitter[3]) : ZeroVector;
        head.age = 0;
        add(head);
    }
    const auto count = std::uint32_t(points.size()) - first;
    if (count < 2) return;
    SoftenEnd(points.begin() + first, points.end());
    if (!hangsOnEmitter) SoftenEnd(points.rbegin(), points.rend() - first);
    ribbons.push_back({first, count, settings.isAdditive, std::uint8_t(layer)});
}

void Particles::Show(std::vector<Billboard>& sprites, const ParticleSettings& settings, const Matrix4& emitter,
                     int layer) const {
    for (const Particle& particle : _all) {
        Color color = particle.ColorNow(settings);
        if (color.a <= 0) continue;

        Billboard& sprite = sprites.emplace_back();
        sprite.position = particle.position;
        sprite.movement = particle.velocity * settings.stretch;
        if (!settings.isInWorldSpace) {
            sprite.position = Vector3(emitter * Vector4(sprite.position, 1));
            sprite.movement = Vector3(emitter * Vector4(sprite.movement, 0));
        }
        float second = settings.facing == SpriteFacing::Ground ? particle.size.z : particle.size.y;
        sprite.size = Vector2(particle.size.x, second) * particle.Growth(settings);
        sprite.angle = particle.angle;
        sprite.rgba = PackColor(color);
        sprite.shape = settings.look;
        sprite.facing = settings.facing;
        sprite.isAdditive = settings.isAdditive;
        sprite.layer = std::uint8_t(layer);
    }
}

}  // namespace Kite
