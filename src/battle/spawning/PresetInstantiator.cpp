#include "battle/spawning/PresetInstantiator.h"

#include "battle/spawning/Preset.h"

namespace Corvane::Falvora::Battle {

void PresetInstantiator::RegisterPreset(Preset& preset) {
    _presetsQueue.push_back(&preset);
}

void PresetInstantiator::Initialize() {
    if (!_currentCoroutine.IsRunning()) _currentCoroutine = _coroutineRunner.StartLocalCoroutine(ProcessPresets());
}

static void ProcessPreset(Preset& preset) {
    if (preset.PresetType < PresetType::Aircraft || preset.PresetType > PresetType::Mothership)
        throw ArgumentError("Unexpected preset type: " + TypeName(typeid(preset)));
    preset.Object().Destroy();
}

Routine PresetInstantiator::ProcessPresets() {
    while (!_presetsQueue.empty()) {
        co_await NextFrame();
        const Ref<Preset> preset = _presetsQueue.front();
        _presetsQueue.pop_front();
        if (preset) ProcessPreset(*preset);
    }
    SetInitialized();
}

}  // namespace Corvane::Falvora::Battle
