#include "core/CoroutineRunner.h"

#include "engine/scene/World.h"

namespace Corvane::Falvora {

static Routine CallAfter(RoutineWait wait, Callback<> callback) {
    co_await wait;
    callback();
}

void CoroutineRunner::OnCreate() {
    InitLocalRunner();
    GetWorld().scenes->OnLoaded.Subscribe(this, &CoroutineRunner::OnSceneLoaded);
}

void CoroutineRunner::InitLocalRunner() {
    if (_localRunner && !_localRunner.IsDestroyed()) _localRunner->Object().Destroy();
    _localRunner = &GetWorld().Create("LocalCoroutineRunner").Add<CoroutineStub>();
}

CoroutineStub& CoroutineRunner::LocalRunner() {
    if (!_localRunner || _localRunner.IsDestroyed()) InitLocalRunner();
    return *_localRunner;
}

RoutineHandle CoroutineRunner::StartLocalCoroutine(Routine routine) {
    return LocalRunner().StartRoutine(std::move(routine));
}

RoutineHandle CoroutineRunner::StartGlobalCoroutine(Routine routine) {
    return StartRoutine(std::move(routine));
}

void CoroutineRunner::WaitTime(float seconds, Callback<> callback) {
    StartRoutine(CallAfter(Seconds(seconds), std::move(callback)));
}

void CoroutineRunner::WaitRealtime(float seconds, Callback<> callback) {
    StartRoutine(CallAfter(RealSeconds(seconds), std::move(callback)));
}

}  // namespace Corvane::Falvora
