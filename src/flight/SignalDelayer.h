#pragma once

#include "core/Namespaces.h"
#include "core/RingBuffer.h"
#include "engine/scene/Time.h"

namespace Corvane::Aldrix {

/// Gives a number back as it was some time ago, if one is pushed in every physics step.
class SignalDelayer {
public:
    explicit SignalDelayer(float secondsDelay) : _ringBuffer(int(secondsDelay / Time::FixedStep)) {}

    void PushValue(float value) { _ringBuffer.Push(value); }
    float Signal() const { return _ringBuffer.Count() == 0 ? 0 : _ringBuffer[0]; }

private:
    Falvora::RingBuffer<float> _ringBuffer;
};

}  // namespace Corvane::Aldrix
