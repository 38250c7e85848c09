#pragma once

#include <memory>
#include <string_view>
#include <vector>

#include "engine/base/Math.h"
#include "engine/base/NameId.h"
#include "engine/scene/Template.h"
#include "engine/scene/Type.h"

namespace Kite {

/// What an animation can move. The first three are counted from where the object
/// was when the animator began, the others are values of their own.
enum class Animated { Position, Rotation, Scale, Alpha, Color, Size, Fill };
inline constexpr Animated EveryAnimated[] = {Animated::Position, Animated::Rotation, Animated::Scale, Animated::Alpha,
                                             Animated::Color,    Animated::Size,     Animated::Fill};

/// How a value goes from key to key.
enum class KeyEase { Smooth, Linear, Step };

/// Values at times: "0: 0 0 0; 0.5: 0 0 90", or one value that holds all the time: "0 0 90".
/// Colours are written as everywhere.
class AnimationKeys {
public:
    void ReadFrom(std::string_view text, FieldReader& reader);

    bool IsEmpty() const { return !_keys; }
    float Length() const { return _keys ? _keys->back().time : 0; }
    Vector4 At(float time, KeyEase ease) const;

private:
    struct Key {
        float time;
        Vector4 value;
    };
    std::shared_ptr<const std::vector<Key>> _keys;  // shared by all copies of a template
};

/// What one object does in an animation: its place, turn (degrees) and so on, or
/// a named operation that is given a number in every frame.
struct AnimationTrack {
    Ref<SceneObject> object;  // none: the animator's own
    AnimationKeys position, rotation, scale, alpha, color, size, fill;
    KeyEase ease = KeyEase::Smooth;
    Operation operation;
    AnimationKeys value;  // for the operation

    const AnimationKeys& Of(Animated property) const;
    static void Describe(Type<AnimationTrack>& type);
};

/// An operation that an animation calls when it gets there.
struct AnimationCall {
    float at = 0;
    Operation operation;
    static void Describe(Type<AnimationCall>& type);
};

/// "Selected", "!Selected", "ChassisState=2", "Speed>0.5" or "Speed<0.5".
struct AnimatorCondition {
    enum class Test { Equal, Unequal, Above, Below };
    NameId parameter;
    Test test = Test::Unequal;
    float value = 0;

    bool Holds(float current) const;
    static AnimatorCondition Parse(std::string_view text);
};

/// One look or movement of an animator.
struct AnimatorState {
    NameId name;
    std::vector<AnimatorCondition> when;  // all must hold; none: it is the first state, or played by its name
    float blend = 0;                      // seconds in which it takes over from what is seen
    float length = 0;                     // seconds; 0: up to the last key or call
    float speed = 1;
    bool loops = false;
    NameId follows;  // a parameter that moves it from its start (0) to its end (1), in place of time
    std::vector<AnimationTrack> tracks;
    std::vector<AnimationCall> calls;

    float Length() const;
    static void Describe(Type<AnimatorState>& type);
};

/// States of which one shows at a time. What different layers move should not overlap.
struct AnimatorLayer {
    std::vector<AnimatorState> states;
    static void Describe(Type<AnimatorLayer>& type);
};

}  // namespace Kite
