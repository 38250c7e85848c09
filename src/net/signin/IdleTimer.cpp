#include "net/signin/IdleTimer.h"

namespace Corvane::Falvora::Services {

void IdleTimer::Start(float time) {
    _idleTime = 0;
    _maximum = time;
    _totalFrameTime = 0;
    _frameCount = 0;
    _updater.StartUpdate(this);
}

void IdleTimer::Update(float deltaTime) {
    constexpr float LongestSteadyFrame = 1.3f;  // times the average
    ++_frameCount;
    _totalFrameTime += deltaTime;
    float average = _totalFrameTime / float(_frameCount);
    if (deltaTime <= LongestSteadyFrame * average) _idleTime += deltaTime;
    if (_idleTime <= _maximum) return;
    Stop();
    OnIdleTimerOver();
}

}  // namespace Corvane::Falvora::Services
