#include "game/dev/tools/SwitchSkins.h"

#include "engine/base/Log.h"
#include "engine/input/Input.h"

namespace Corvane::Falvora {

void SwitchSkins::OnStart() {
    _cosmetics = Get<AircraftCosmeticsController>();
    if (!_cosmetics) Log::Error("No cosmetics controller were found for SwitchSkin.");
}

void SwitchSkins::OnFrame() {
    if (!Input::Current().WentDown(Key::K) || !_cosmetics) return;
    if (_materials.empty()) return Log::Warning("No skins");
    _index = (_index + 1) % _materials.size();
    _cosmetics->SetSkinMaterial(_materials[_index]);
}

}  // namespace Corvane::Falvora
