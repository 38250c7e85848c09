#include "core/PromiseUtils.h"

#include "core/scene/SceneUtility.h"
#include "engine/scene/World.h"

namespace Corvane::Falvora {
namespace {

/// Only holds the routines of the waits.
class PromiseUtilityCoroutineRunner : public Component {};

PromiseUtilityCoroutineRunner& PromiseHost() {
    World& world = World::Current();
    for (auto& object : world.scenes->Keeper().Objects())
        if (auto* host = object->Get<PromiseUtilityCoroutineRunner>()) return *host;
    SceneObject& object = world.Create("[PromiseUtility]");
    auto& host = object.Add<PromiseUtilityCoroutineRunner>();
    object.KeepOnSceneLoads();
    return host;
}

Routine ResolveAfter(Promise result, RoutineWait wait) {
    co_await wait;
    result.Resolve();
}

Routine ResolveWhenTrue(Promise result, Handle owner, std::function<bool()> condition) {
    do {
        co_await NextFrame();
        if (!Handles::Listens(owner)) co_return;
    } while (!condition());
    result.Resolve();
}

Routine ResolveAfterUnstoppedTime(Promise result, float realTime) {
    for (float timer = 0; timer < realTime; co_await NextFrame()) timer += Utility::UnpausedDelta();
    result.Resolve();
}

/// The result that this routine, given its other arguments, resolves.
template <class... Args>
Promise ResultOf(Routine (*wait)(Promise, Args...), Args... args) {
    Promise result;
    PromiseHost().StartRoutine(wait(result, std::move(args)...));
    return result;
}

}  // namespace

Promise PromiseUtils::WaitTime(float time) {
    return ResultOf(ResolveAfter, Seconds(time));
}

Promise PromiseUtils::WaitRealTime(float time) {
    return ResultOf(ResolveAfter, RealSeconds(time));
}

Promise PromiseUtils::WaitRealTimeWhenTimescaleNotZero(float realTime) {
    return ResultOf(ResolveAfterUnstoppedTime, realTime);
}

Promise PromiseUtils::WaitWhileListening(Handle owner, std::function<bool()> condition) {
    return ResultOf(ResolveWhenTrue, owner, std::move(condition));
}

}  // namespace Corvane::Falvora
