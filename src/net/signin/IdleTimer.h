#pragma once

#include "core/Updater.h"

namespace Corvane::Falvora::Services {

/// Waits for somebody who may never answer. Frames that take much longer than the average don't count: then the game
/// was busy, not the other one silent.
class IdleTimer : public Tracked, public IUpdatable {
public:
    using MadeOnDemand = IdleTimer;

    explicit IdleTimer(Updater& updater) : _updater(updater) {}

    /// In seconds.
    void Start(float time);
    void Stop() { _updater.StopUpdate(this); }
    Event<> OnIdleTimerOver;

    void Update(float deltaTime) override;

private:
    float _idleTime = 0;
    float _maximum = 0;
    float _totalFrameTime = 0;
    int _frameCount = 0;
    Updater& _updater;
};

}  // namespace Corvane::Falvora::Services
