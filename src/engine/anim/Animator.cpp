/*
 * Lets parameters choose a state in each layer and writes what its tracks say to the objects. Once
 * a frame Animators calls Advance, which runs Choose and then Move for the layers that aren't
 * settled; Move goes on to Show and CallPassed. OnEnable has to Bind a layer first, because that
 * records how the objects stand at rest, and OnDisable puts them back. Channels hold values as the
 * keys count them, and ShowKey turns these into what the object gets. Operations may play states
 * or disable the object in the middle of this, so the order of steps matters.
 */
#include "engine/anim/Animator.h"

#include <algorithm>

#include "engine/anim/AnimatedProperty.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"

namespace Kite {

/// How the keys of a property say that the object is as it was.
static Vector4 KeyAtRest(Animated property, const Vector4& rest) {
    // Position and rotation keys are added to the rest and scale keys multiply it, so 0 and 1
    // change nothing. Keys of the other properties replace the rest, so there it stands for
    // itself.
    if (property == Animated::Position || property == Animated::Rotation) return Vector4(0);
    return property == Animated::Scale ? Vector4(1) : rest;
}

// A position key of 5 on a rest of 10 gives 15; a scale key of 1.3 on a rest of 2 gives 2.6.
static void ShowKey(SceneObject& object, Animated property, const Vector4& rest, const Vector4& key) {
    if (property == Animated::Position) return WriteAnimated(object, property, rest + key);
    if (property == Animated::Scale) return WriteAnimated(object, property, rest * key);
    if (property != Animated::Rotation) return WriteAnimated(object, property, key);
    // With the key's turn on the right, it goes about the axes the object has at rest.
    Quaternion turned = Quaternion(rest.w, rest.x, rest.y, rest.z) * FromEulerDegrees(Vector3(key));
    WriteAnimated(object, property, {turned.x, turned.y, turned.z, turned.w});
}

static Animators& AnimatorsOf(World& world) {
    Animators* animators = world.Part<Animators>();
    return animators ? *animators : world.AddPart<Animators>();
}

// Parameters.

void Animator::ListParameters() {
    // Runs once, at the first question about a parameter, as that may come before OnEnable. The
    // list doesn't grow afterwards, so pointers from Find stay valid.
    if (std::exchange(_isListed, true)) return;
    auto add = [this](NameId name) {
        bool isNew = std::none_of(_parameters.begin(), _parameters.end(),
                                  [name](const Parameter& each) { return each.name == name; });
        if (isNew && !name.IsEmpty()) _parameters.push_back({name});
    };
    for (const AnimatorLayer& layer : _layers) {
        for (const AnimatorState& state : layer.states) {
            add(state.follows);
            for (const AnimatorCondition& condition : state.when) add(condition.parameter);
        }
    }
}

Animator::Parameter* Animator::Find(NameId parameter) {
    ListParameters();
    for (Parameter& each : _parameters) {
        if (each.name == parameter) return &each;
    }
    return nullptr;
}

bool Animator::HasParameter(NameId parameter) const {
    return const_cast<Animator*>(this)->Find(parameter);
}

float Animator::GetFloat(NameId parameter) const {
    const Parameter* found = const_cast<Animator*>(this)->Find(parameter);
    return found ? found->value : 0;
}

void Animator::Set(NameId parameter, float value) {
    Parameter* found = Find(parameter);
    if (!found) return Warn(parameter);
    // Setting the same value in every frame thus doesn't wake settled layers.
    if (found->value == value) return;
    found->value = value;
    _isChanged = true;
}

void Animator::SetTrigger(NameId parameter) {
    Set(parameter, 1);
    // The mark tells Choose to put the value back to 0 when a state uses it. Until then it waits,
    // also while the object is hidden.
    if (Parameter* found = Find(parameter)) found->isTrigger = true;
}

void Animator::Warn(NameId missing) {
    // Goes by the object's name, so objects that share a name also share the one warning.
    if (AnimatorsOf(World::Current())._warned.emplace(Object().Name(), missing.Id()).second) {
        Log::Warning("The animator of " + Object().Name() + " knows no " + missing.Text());
    }
}

// States.

std::pair<int, int> Animator::FindState(NameId state) {
    // Play may come before the first OnEnable, so the runs are made here as well. If several
    // layers have a state of that name, the first layer's is taken.
    _runs.resize(_layers.size());
    for (int layer = 0; layer < int(_layers.size()); ++layer) {
        for (int i = 0; i < int(_layers[layer].states.size()); ++i) {
            if (_layers[layer].states[i].name == state) return {layer, i};
        }
    }
    Warn(state);
    return {-1, -1};
}

void Animator::Play(NameId state) {
    auto [layer, place] = FindState(state);
    if (layer < 0) return;
    const LayerRun& run = _runs[layer];
    const AnimatorState& wanted = _layers[layer].states[place];
    // A state that has reached its end doesn't count as playing and starts again.
    bool isPlaying = int(run.state) == place && (wanted.loops || run.time < wanted.Length());
    if (!isPlaying || !IsActiveAndEnabled()) PlayFrom(state, 0);
}

void Animator::PlayFrom(NameId state, float normalizedTime) {
    auto [layer, place] = FindState(state);
    if (layer < 0) return;
    float time = Clamp01(normalizedTime) * _layers[layer].states[place].Length();
    // Keeps the conditions from replacing the state until Move finds its end, and makes OnEnable
    // keep a state that was played while the object was hidden.
    _runs[layer].isPlayed = true;
    Enter(_layers[layer], _runs[layer], std::size_t(place), time, true);
}

bool Animator::IsIn(NameId state) const {
    for (std::size_t i = 0; i < _runs.size(); ++i) {
        const std::vector<AnimatorState>& states = _layers[i].states;
        if (!states.empty() && states[_runs[i].state].name == state) return true;
    }
    return false;
}

// Moving.

void Animator::OnEnable() {
    AnimatorsOf(GetWorld())._active.push_back(this);
    _runs.resize(_layers.size());
    // Entering or moving a layer can call operations that disable the object, which ends the loop.
    for (std::size_t i = 0; i < _layers.size() && IsActiveAndEnabled(); ++i) {
        if (_layers[i].states.empty()) continue;
        LayerRun& run = _runs[i];
        // The layers before this one have already moved their objects. If two layers moved the
        // same property, the second would take the first one's look for the rest.
        Bind(_layers[i], run);
        if (!run.isPlayed) run.state = 0, run.time = 0;
        Enter(_layers[i], run, run.state, run.time, false);
        Choose(_layers[i], run, false);
        // Moving by 0 seconds shows the state right away, and unblended, as it was entered without
        // a blend.
        Move(_layers[i], run, 0);
    }
}

void Animator::OnDisable() {
    for (LayerRun& run : _runs) {
        for (Channel& channel : run.channels) {
            // Without this the next Bind would read the last look as the rest, and offsets would
            // add up each time the object is shown.
            if (channel.object) WriteAnimated(*channel.object, channel.property, channel.rest);
        }
        run.isPlayed = false;
    }
    for (Ref<Animator>& each : AnimatorsOf(GetWorld())._active) {
        // Cleared but not erased, since OnAdvance may be walking this list by index.
        if (each.Get() == this) each = nullptr;
    }
}

// Makes one channel for each object and property that some state of the layer moves. States that
// leave it alone need the channel too, as through it Show brings the property back to rest.
void Animator::Bind(const AnimatorLayer& layer, LayerRun& run) {
    run.channels.clear();
    for (const AnimatorState& state : layer.states) {
        for (const AnimationTrack& track : state.tracks) {
            SceneObject* object = track.object ? track.object.Get() : &Object();
            for (Animated property : EveryAnimated) {
                if (track.Of(property).IsEmpty()) continue;
                bool isKnown = std::any_of(run.channels.begin(), run.channels.end(), [&](const Channel& channel) {
                    return channel.object.Get() == object && channel.property == property;
                });
                if (isKnown) continue;
                Vector4 rest = ReadAnimated(*object, property), key = KeyAtRest(property, rest);
                run.channels.push_back({object, property, rest, key, key});
            }
        }
    }
}

void Animator::Advance(float seconds) {
    // Taken before the layers run, so that a parameter set by an operation meanwhile still wakes
    // the settled layers in the next frame.
    bool isChanged = std::exchange(_isChanged, false);
    for (std::size_t i = 0; i < _runs.size() && IsActiveAndEnabled(); ++i) {
        LayerRun& run = _runs[i];
        if (_layers[i].states.empty() || (run.isSettled && !isChanged)) continue;
        Choose(_layers[i], run, true);
        Move(_layers[i], run, seconds * speed);
    }
}

void Animator::Choose(const AnimatorLayer& layer, LayerRun& run, bool blends) {
    std::size_t chosen = 0;
    // Going from last to first leaves the first state that holds in `chosen`. A state that uses up
    // a trigger is entered at once and ends the search, even if another was played and isn't over.
    for (std::size_t i = layer.states.size(); i-- > 0;) {
        const std::vector<AnimatorCondition>& when = layer.states[i].when;
        if (when.empty() || !std::all_of(when.begin(), when.end(), [this](const AnimatorCondition& condition) {
                return condition.Holds(GetFloat(condition.parameter));
            })) {
            continue;
        }
        chosen = i;
        bool isTriggered = false;
        for (const AnimatorCondition& condition : when) {
            // Find can't fail here, as ListParameters took in the parameters of all conditions.
            // The trigger is used up, or the state would start anew in every frame.
            Parameter& parameter = *Find(condition.parameter);
            if (!parameter.isTrigger || parameter.value == 0) continue;
            parameter.value = 0;
            isTriggered = true;
        }
        if (!isTriggered) continue;
        run.isPlayed = true;
        return Enter(layer, run, i, 0, blends);
    }
    // Without a trigger a played state stays. One that loops over time has no end, so it takes a
    // trigger, another Play or disabling to leave it.
    if (!run.isPlayed && chosen != run.state) Enter(layer, run, chosen, 0, blends);
}

void Animator::Enter(const AnimatorLayer& layer, LayerRun& run, std::size_t state, float time, bool blends) {
    // The blend starts from what is seen, which may itself be halfway through another blend.
    for (Channel& channel : run.channels) channel.before = channel.shown;
    run.state = state;
    run.time = time;
    run.blended = blends ? 0 : layer.states[state].blend;
    run.isSettled = false;
    // Move leaves out calls at the very time it starts from, so those at the time of entry are
    // made here.
    if (IsActiveAndEnabled()) CallPassed(layer.states[state], time, time, true);
}

void Animator::Move(const AnimatorLayer& layer, LayerRun& run, float seconds) {
    const AnimatorState& state = layer.states[run.state];
    float length = state.Length(), before = run.time;
    run.blended = std::min(run.blended + seconds, state.blend);
    bool isOver = false;
    if (!state.follows.IsEmpty()) {
        run.time = Clamp01(GetFloat(state.follows)) * length;
        isOver = true;
    } else if (state.loops && length > 0) {
        // In a loop of 1 second, 0.2 seconds after 0.9 is 0.1. The calls below are then those
        // after 0.9 up to 1, and those from 0 to 0.1.
        run.time = std::fmod(before + seconds * state.speed, length);
    } else {
        run.time = std::min(before + seconds * state.speed, length);
        isOver = run.time >= length;
    }
    Show(state, run);

    // A state with blend 2 and only single values has length 0; without this test it would settle
    // in its first frame with the blend hardly begun.
    isOver = isOver && run.blended >= state.blend;
    // A played state that ends isn't settled yet, because Advance has to come back to it for the
    // conditions to choose.
    run.isSettled = isOver && !run.isPlayed;
    if (isOver) run.isPlayed = false;  // from the next frame on the conditions count again
    // The calls come after the run is updated, so a state that an operation plays isn't
    // overwritten here.
    if (run.time < before && state.loops) {
        CallPassed(state, before, length, false);
        CallPassed(state, 0, run.time, true);
    } else {
        CallPassed(state, before, run.time, false);
    }
}

void Animator::Show(const AnimatorState& state, LayerRun& run) {
    float blend = state.blend > 0 ? run.blended / state.blend : 1;
    for (Channel& channel : run.channels) {
        SceneObject* object = channel.object.Get();
        if (!object) continue;
        // Starts from rest, so a property that the new state doesn't move goes back there. If
        // several tracks move it, the last one wins.
        Vector4 key = KeyAtRest(channel.property, channel.rest);
        for (const AnimationTrack& track : state.tracks) {
            bool isOwn = (track.object ? track.object.Get() : &Object()) == object;
            const AnimationKeys& keys = track.Of(channel.property);
            if (isOwn && !keys.IsEmpty()) key = keys.At(run.time, track.ease);
        }
        // Half a second into a blend of 2, the share 0.25 is smoothed to 0.156: a leg going from 0
        // to 90 degrees stands at about 14.
        if (blend < 1) key = channel.before + (key - channel.before) * (blend * blend * (3 - 2 * blend));
        if (key == channel.shown) continue;
        channel.shown = key;
        ShowKey(*object, channel.property, channel.rest, key);
    }
    // Operations get the first number of the value as it is, without the blend.
    for (const AnimationTrack& track : state.tracks) {
        if (track.operation && !track.value.IsEmpty()) {
            track.operation(NumberText(track.value.At(run.time, track.ease).x));
        }
    }
}

void Animator::CallPassed(const AnimatorState& state, float from, float to, bool withFrom) {
    for (const AnimationCall& call : state.calls) {
        // Leaving out `from` makes a call on the border of two frames happen once: going from 0.3
        // to 0.4 makes the call at 0.4, and staying at 0.4 doesn't repeat it.
        if ((withFrom ? call.at >= from : call.at > from) && call.at <= to) call.operation();
    }
}

void Animator::Describe(Type<Animator>& type) {
    type.Fields<&Animator::speed, &Animator::inRealTime>();
    type.Field<&Animator::_layers>("Layer");
}

void Animators::OnAdvance() {
    for (std::size_t i = 0; i < _active.size(); ++i) {  // what they call may add and end others
        if (Animator* animator = _active[i].Get()) {
            const float realTime = std::min(Time::UnscaledDelta(), Time::LongestFrame);  // nobody watches a load
            animator->Advance(animator->inRealTime ? realTime : Time::Delta());
        }
    }
    // Erasing within the loop would move the entries up and skip one. Animators added during the
    // loop still get their turn in this frame.
    std::erase(_active, nullptr);
}

}  // namespace Kite
