#include "game/dev/DevInstruments.h"

#include "engine/input/Input.h"
#include "flight/debug/AircraftDebug.h"

namespace Corvane::Falvora {

void DevInstruments::OnFrame() {
    const Input& input = Input::Current();
    if (input.WentDown(Key::F1)) _instruments->SetActive(!_instruments->IsActiveSelf());
    if (input.WentDown(Key::F2)) SwitchCurves();
}

void DevInstruments::SwitchCurves() {
    SceneObject* model = _unitsHolder->Player() ? _unitsHolder->Player()->Doll() : nullptr;
    if (!model) return;
    if (auto* curves = model->Get<AircraftDebug>()) return model->DestroyComponent(*curves);
    auto& curves = model->Add<AircraftDebug>();
    curves.SetTrackSpeed(true);
    curves.SetTrackAoa(true);
    curves.SetTrackSurfacePositions(true);
    curves.SetTrackAngularVelocity(true);
}

}  // namespace Corvane::Falvora
