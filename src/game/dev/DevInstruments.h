#pragma once

#include "battle/BattleUnitsHolder.h"

namespace Corvane::Falvora {

/// For developers: F1 brings up all instruments of the player's aircraft, and F2 curves of how it flies.
class DevInstruments : public Component {
public:
    static void Describe(Type<DevInstruments>& type) { type.Fields<&DevInstruments::_instruments>(); }
    void Init(BattleUnitsHolder& unitsHolder) { _unitsHolder = &unitsHolder; }

    void OnFrame() override;

private:
    void SwitchCurves();

    Ref<SceneObject> _instruments;
    BattleUnitsHolder* _unitsHolder = nullptr;
};

}  // namespace Corvane::Falvora
