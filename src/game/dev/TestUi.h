#pragma once

#include "battle/BattleUnitsHolder.h"
#include "flight/PhysicalAircraft.h"

namespace Corvane::Aldrix::Test {

/// All instruments of the player's aircraft as text, with an artificial horizon.
class TestUi : public Component {
public:
    void Init(Falvora::BattleUnitsHolder* unitsHolder) { _unitsHolder = unitsHolder; }

    void OnFrame() override;
    static void Describe(Type<TestUi>& type);

private:
    static std::string Instruments(PhysicalAircraft& aircraft);

    Ref<Text> _textArea, _azimuth, _elevation, _roll;
    Ref<SceneObject> _horizon;
    Ref<PhysicalAircraft> _aircraft;  // where there is no player
    Falvora::BattleUnitsHolder* _unitsHolder = nullptr;
};

}  // namespace Corvane::Aldrix::Test
