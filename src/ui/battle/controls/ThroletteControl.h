#pragma once

#include "battle/BattleUnitsHolder.h"

namespace Corvane::Falvora {

inline namespace Units {
class IInputController;
}

inline namespace UI {

/// Base of the throttles on the screen: follows the player from aircraft to aircraft, and shows where the throttle
/// stands: a letter for the brake and one for the afterburner, else a number.
class ThroletteControl : public Component {
public:
    static void Describe(Type<ThroletteControl>& type);
    void Init(BattleUnitsHolder& unitsHolder) { _unitsHolder = &unitsHolder; }

    virtual void SetSliderValue(Unit* prevUnit, Unit& currentUnit);
    virtual void OnUnitSpawn(Unit& unit) = 0;

    void OnStart() override;
    void OnFrame() override;

protected:
    /// In every frame, while somebody steers the player's aircraft.
    virtual void Update(Unit& player, IInputController& input) = 0;

    static IInputController* InputOf(const Unit& unit);
    /// Where the throttle stands when an aircraft begins to fly there.
    static float GetInitialThrottle(const Unit& unit);
    static bool IsAfterburnerOn(const Unit& unit);

    void SmoothTowards(float throttle);
    void ShowBrake();
    void ShowAfterburner();
    void ShowValue(float number);

    float _throttleSmooth = 0, _throttleSmoothRef = 0;

private:
    Ref<Text> _throletteValueText;
    std::string _brakeLetter, _afterburnerLetter;
    BattleUnitsHolder* _unitsHolder = nullptr;
};

}  // namespace UI
}  // namespace Corvane::Falvora
