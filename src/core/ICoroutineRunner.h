#pragma once

#include "core/Namespaces.h"

namespace Corvane::Falvora {

/// Runs the routines of plain services: local ones end with the next scene load, that of the loading overlay
/// included; global ones go on until the game ends.
class ICoroutineRunner {
public:
    virtual ~ICoroutineRunner() = default;
    virtual RoutineHandle StartLocalCoroutine(Routine routine) = 0;
    virtual RoutineHandle StartGlobalCoroutine(Routine routine) = 0;
    virtual void StopLocalCoroutine(const RoutineHandle& handle) = 0;
    virtual void StopGlobalCoroutine(const RoutineHandle& handle) = 0;

    /// Calls back after so many seconds of game time.
    virtual void WaitTime(float seconds, Callback<> callback) = 0;
    virtual void WaitRealtime(float seconds, Callback<> callback) = 0;
};

}  // namespace Corvane::Falvora
