#pragma once

#include "battle/BattleUnitsHolder.h"
#include "ui/framework/UiStateManager.h"

namespace Corvane::Falvora {

/// The panels of a test flight: loading, then those of flying to the end. For developers, F1 brings up all instruments,
/// and F2 curves of how the aircraft flies.
class TestFlightUi : public UiStateManager {
public:
    using Base = UiStateManager;
    static void Describe(Type<TestFlightUi>& type) { type.Fields<&TestFlightUi::_instruments>(); }
    void Init(BattleUnitsHolder& unitsHolder) { _unitsHolder = &unitsHolder; }

    void OnCreate() override { SetRootState(UiPanel::FreeFlightHud); }
    void OnStart() override;
    void OnFrame() override;

private:
    void OnPlayerUpdated(Unit*, Unit&);
    void SwitchCurves();

    Ref<SceneObject> _instruments;
    BattleUnitsHolder* _unitsHolder = nullptr;
};

}  // namespace Corvane::Falvora
