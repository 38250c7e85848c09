#include "game/dev/TestFlightUi.h"

#include "engine/input/Input.h"
#include "flight/debug/AircraftDebug.h"

namespace Corvane::Falvora {

void TestFlightUi::OnStart() {
    _unitsHolder->OnPlayerUpdated.Subscribe(this, &TestFlightUi::OnPlayerUpdated);
    ChangeState(UiPanel::Initializing, UiStateSwitchMode::Instant);
}

void TestFlightUi::OnPlayerUpdated(Unit*, Unit&) {
    if (CurrentState() == UiPanel::Initializing) ChangeState(UiPanel::FreeFlightHud, UiStateSwitchMode::Instant);
}

void TestFlightUi::OnFrame() {
    const Input& input = Input::Current();
    if (input.WentDown(Key::F1)) _instruments->SetActive(!_instruments->IsActiveSelf());
    if (input.WentDown(Key::F2)) SwitchCurves();
}

void TestFlightUi::SwitchCurves() {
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
