#pragma once

#include <functional>

#include "core/Namespaces.h"
#include "engine/scene/Promise.h"

namespace Corvane::Falvora {

/// Waits as deferred results, for code that chains what comes next. They go on through scene changes and restarts of
/// the application, and are never rejected.
namespace PromiseUtils {

Promise WaitTime(float time);      // scaled game time
Promise WaitRealTime(float time);  // real seconds
/// Counts real time only while the game isn't stopped; 0 or less is over at once.
Promise WaitRealTimeWhenTimescaleNotZero(float realTime);

/// As WaitUntil below; ends silently when the owner does.
Promise WaitWhileListening(Handle owner, std::function<bool()> condition);

/// Resolves in the first frame in which the condition holds.
template <class Owner, class Condition>
Promise WaitUntil(Owner* owner, Condition condition) {
    return WaitWhileListening(owner->GetHandle(), std::move(condition));
}

}  // namespace PromiseUtils
}  // namespace Corvane::Falvora
