#include "game/dev/DevInstruments.h"

#include "engine/input/Input.h"
#include "flight/debug/AircraftDebug.h"
#include "game/dev/tools/MouseControl.h"
#include "game/dev/tools/PutBotRelativeToPlayer.h"
#include "game/dev/tools/SwitchSkins.h"

namespace Corvane::Falvora {

void DevInstruments::Describe(Type<DevInstruments>& type) {
    type.Fields<&DevInstruments::_instruments, &DevInstruments::_mouseControl, &DevInstruments::_skins>();
}

void DevInstruments::OnFrame() {
    const Input& input = Input::Current();
    if (input.WentDown(Key::F1)) _instruments->SetActive(!_instruments->IsActiveSelf());
    if (input.WentDown(Key::F2)) SwitchCurves();
    if (input.WentDown(Key::F3)) _panels->ShowAdditionalPanel(UiPanel::BattleCheats, false);
    Unit* player = _unitsHolder->Player();
    if (!player || !player->Doll()) return;
    if (input.WentDown(Key::F4)) FlyByMouse(*player);
    if (input.WentDown(Key::F5)) Stage(*player);
}

void DevInstruments::FlyByMouse(Unit& player) {
    auto* aircraft = player.Doll()->Get<PhysicalAircraft>();
    if (!aircraft) return;
    auto* control = Object().GetBelow<MouseControl>();  // it may have flown the aircraft before this one
    if (!control) control = GetWorld().Instantiate(*_mouseControl, {.parent = &Object()}).GetBelow<MouseControl>();
    control->Fly(*aircraft);
}

/// Pressed again, it brings a pilot who lives.
void DevInstruments::Stage(Unit& player) {
    if (!player.Get<SwitchSkins>()) player.Object().Add<SwitchSkins>().SetMaterials(_skins);
    auto& helper = player.Object().GetOrAdd<PutBotRelativeToPlayer>();
    for (const Ref<Unit>& unit : _unitsHolder->GetUnits())
        if (unit && unit.Get() != &player && unit->Parts().AircraftAiController) helper.SetBot(unit.Get());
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
