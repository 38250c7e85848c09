#pragma once

#include <vector>

#include "units/Unit.h"
#include "units/aircraft/IInputController.h"

namespace Corvane::Falvora::Units {

/// Mixes what all who steer an aircraft say, and hands it on once a frame: the stick to the flight, the triggers to
/// the weapons. It also fires the cannon by itself at what it points at, if the player wants that.
class AircraftInputController : public UnitController, public IInputController {
public:
    using Base = UnitController;
    static constexpr float AUTOSHOOTING_ANGLE = 0.06981317f;  // 4 degrees

    float Roll() const override { return Sum(&Inputs::roll); }
    float Pitch() const override { return Sum(&Inputs::pitch); }
    float Yaw() const override { return Sum(&Inputs::yaw); }
    float Throttle() const override { return Sum(&Inputs::throttle); }
    bool Forsage() const override { return Any(&Inputs::forsage); }
    bool Break() const override { return Any(&Inputs::brake); }
    bool FireCannon() const override { return Any(&Inputs::fireCannon); }
    bool FireMissiles() const override { return Any(&Inputs::fireMissiles); }
    bool UseRocketTraps() const override { return Any(&Inputs::useRocketTrap); }
    Vector2 View() const override { return Sum(&Inputs::view); }

    void SetRoll(const Tracked& manager, float value) override;
    void SetPitch(const Tracked& manager, float value) override;
    void SetYaw(const Tracked& manager, float value) override { Of(manager).yaw = value; }
    void SetThrottle(const Tracked& manager, float value) override;
    void SetForsage(const Tracked& manager, bool value) override { Of(manager).forsage = value; }
    void SetBreak(const Tracked& manager, bool value) override;
    void SetFireCannon(const Tracked& manager, bool value) override { Of(manager).fireCannon = value; }
    void SetFireMissiles(const Tracked& manager, bool value) override { Of(manager).fireMissiles = value; }
    void SetUseRocketTraps(const Tracked& manager, bool value) override { Of(manager).useRocketTrap = value; }
    void SetView(const Tracked& manager, const Vector2& value) override { Of(manager).view = value; }

    void Reinit() override {}
    float GetThrottle(const Tracked& manager) override { return Of(manager).throttle; }

    void BlockMovement() override;
    void SetDefaultRestrictions() override;
    void SetRestrictionsOnPitch(float maxPlusPitch, float minMinusPitch) override;
    void SetRestrictionsOnRoll(float maxPlusRoll, float minMinusRoll) override;
    /// Whatever is said from now on, the throttle stands there and the air brake is out. `set` false ends it.
    void SetAbsolutelyThrottle(bool set, float value);

    void EnterParts(UnitParts& parts) override { parts.InputController = this; }
    void OnStart() override;
    void OnFrame() override;
    static void Describe(Type<AircraftInputController>& type) { type.RunsAt(FrameOrder::PilotInput); }

protected:
    /// The player's setting, which holds for computer pilots, too.
    bool IsAutoshooting();

private:
    /// What one of them has said last.
    struct Inputs {
        Ref<const Tracked> manager;
        const Component* component = nullptr;  // the same, if it is one
        float roll = 0, pitch = 0, yaw = 0, throttle = 0;
        bool forsage = false, brake = false, fireCannon = false, fireMissiles = false, useRocketTrap = false;
        Vector2 view{0};
    };

    Inputs& Of(const Tracked& manager);
    template <class T>
    T Sum(T Inputs::* axis) const {
        T sum{0};
        for (const Inputs& inputs : _inputs) sum += inputs.*axis;
        return sum;
    }
    bool Any(bool Inputs::* button) const;
    void ForgetWhoIsOff();
    void ShootByItself();
    void OnUnitDie(Units::Unit&);

    std::vector<Inputs> _inputs;
    float _maxPlusPitch = 1, _minMinusPitch = -1;
    float _maxPlusRoll = 1, _minMinusRoll = -1;
    bool absolutelyThrottleWasSetted = false;
    float absolutelyThrottle = 0;
    int _settingsVersion = -1;
    bool _isAutoshooting = false;
};

/// A computer pilot's.
class BotAircraftInputController : public AircraftInputController {
public:
    using Base = AircraftInputController;
};

}  // namespace Corvane::Falvora::Units
