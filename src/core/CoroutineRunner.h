#pragma once

#include "core/ICoroutineRunner.h"

namespace Corvane::Falvora {

/// Only holds routines.
class CoroutineStub : public Component {};

/// Global routines run on its own object, which survives every scene; local ones on an object of the active scene,
/// which is made anew after each scene load.
class CoroutineRunner : public Component, public ICoroutineRunner {
public:
    RoutineHandle StartLocalCoroutine(Routine routine) override;
    RoutineHandle StartGlobalCoroutine(Routine routine) override;
    void StopLocalCoroutine(const RoutineHandle& handle) override { handle.Stop(); }
    void StopGlobalCoroutine(const RoutineHandle& handle) override { handle.Stop(); }
    void WaitTime(float seconds, Callback<> callback) override;
    void WaitRealtime(float seconds, Callback<> callback) override;

    CoroutineStub& LocalRunner();

    void OnCreate() override;

private:
    void InitLocalRunner();
    void OnSceneLoaded(const std::string&) { InitLocalRunner(); }

    Ref<CoroutineStub> _localRunner;
};

}  // namespace Corvane::Falvora
