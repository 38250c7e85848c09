#pragma once

#include <set>
#include <string>
#include <utility>
#include <vector>

#include "engine/anim/Animation.h"
#include "engine/scene/Component.h"
#include "engine/scene/World.h"

namespace Kite {

/// Moves the objects below it as its parameters say. Authored on the object:
///
///     <Animator>
///         <Layer>
///             <State name="Up"/>
///             <State name="Down" when="ChassisState=2" blend="2">
///                 <Track object="LeftLeg" rotation="0 0 90"/>
///             </State>
///         </Layer>
///         <Layer>
///             <State name="Idle"/>
///             <State name="Hit" when="Hit">
///                 <Track object="Sight" scale="0: 1; 0.1: 1.3; 0.4: 1"/>
///                 <Call at="0.4" operation="Sight.OnAnimationEnded"/>
///             </State>
///         </Layer>
///     </Animator>
///
/// A layer shows the first state whose conditions hold, else its first state. One
/// that was started by a trigger or by `Play` runs to its end before the
/// conditions count again.
///
/// Parameters may be set at any time, also while the object is hidden: it then
/// appears as they say. A name that no state asks for is a warning, once.
class Animator : public Component {
public:
    void SetInteger(NameId parameter, int value) { Set(parameter, float(value)); }
    void SetFloat(NameId parameter, float value) { Set(parameter, value); }
    void SetBool(NameId parameter, bool value) { Set(parameter, value ? 1.0f : 0.0f); }
    void SetTrigger(NameId parameter);
    int GetInteger(NameId parameter) const { return int(GetFloat(parameter)); }
    float GetFloat(NameId parameter) const;
    bool GetBool(NameId parameter) const { return GetFloat(parameter) != 0; }
    bool HasParameter(NameId parameter) const;

    /// Plays a state from its start, unless it is playing already.
    void Play(NameId state);
    /// Plays it from there on: 0 is its start, 1 its end.
    void PlayFrom(NameId state, float normalizedTime);
    bool IsIn(NameId state) const;
    /// For who sets parameters late in the frame: they show in this one, not in the next.
    void ShowNow() {
        if (IsActiveAndEnabled()) Advance(0);
    }

    float speed = 1;
    bool inRealTime = false;  // else it stands still with the game

    void OnEnable() override;
    void OnDisable() override;
    static void Describe(Type<Animator>& type);

private:
    struct Parameter {
        NameId name;
        float value = 0;
        bool isTrigger = false;
    };

    /// One property of one object, moved by some of a layer's states.
    struct Channel {
        Ref<SceneObject> object;
        Animated property;
        Vector4 rest;    // where it is without the animator
        Vector4 shown;   // counted as the keys are
        Vector4 before;  // shown when the present state began
    };

    struct LayerRun {
        std::size_t state = 0;
        float time = 0;          // in the state
        float blended = 0;       // seconds since it began
        bool isPlayed = false;   // runs to its end, whatever the conditions say
        bool isSettled = false;  // nothing moves until a parameter changes
        std::vector<Channel> channels;
    };

    void Set(NameId parameter, float value);
    Parameter* Find(NameId parameter);
    void ListParameters();
    void Warn(NameId missing);
    std::pair<int, int> FindState(NameId state);  // layer and place; -1 if there is none

    void Bind(const AnimatorLayer& layer, LayerRun& run);
    void Advance(float seconds);
    void Choose(const AnimatorLayer& layer, LayerRun& run, bool blends);
    void Enter(const AnimatorLayer& layer, LayerRun& run, std::size_t state, float time, bool blends);
    void Move(const AnimatorLayer& layer, LayerRun& run, float seconds);
    void Show(const AnimatorState& state, LayerRun& run);
    void CallPassed(const AnimatorState& state, float from, float to, bool withFrom);

    std::vector<AnimatorLayer> _layers;
    std::vector<LayerRun> _runs;  // beside `_layers`, from the first use on
    std::vector<Parameter> _parameters;
    bool _isListed = false;   // the parameters are
    bool _isChanged = false;  // a parameter was

    friend class Animators;
};

/// Moves all animators of a world, after the routines of a frame.
class Animators : public FramePart {
public:
    void OnAdvance() override;

private:
    std::vector<Ref<Animator>> _active;
    std::set<std::pair<std::string, std::uint32_t>> _warned;  // object and parameter
    friend class Animator;
};

}  // namespace Kite
