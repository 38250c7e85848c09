#pragma once

#include <deque>

#include "core/ICoroutineRunner.h"
#include "core/Initializable.h"

namespace Corvane::Falvora::Battle {

class Preset;

/// Clears the map of its presets, one in each frame, and is `Initialized` when none is left.
class PresetInstantiator : public Tracked, public Initializable {
public:
    explicit PresetInstantiator(ICoroutineRunner& coroutineRunner) : _coroutineRunner(coroutineRunner) {}
    void Initialize() override;
    void Dispose() { _coroutineRunner.StopLocalCoroutine(_currentCoroutine); }

    void RegisterPreset(Preset& preset);

private:
    Routine ProcessPresets();

    ICoroutineRunner& _coroutineRunner;
    std::deque<Ref<Preset>> _presetsQueue;
    RoutineHandle _currentCoroutine;
};

}  // namespace Corvane::Falvora::Battle
