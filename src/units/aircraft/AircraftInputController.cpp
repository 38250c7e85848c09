#include "units/aircraft/AircraftInputController.h"

#include "core/settings/ControlSettings.h"
#include "flight/AirMathf.h"

namespace Corvane::Falvora::Units {

// ---- what is said ----

AircraftInputController::Inputs& AircraftInputController::Of(const Tracked& manager) {
    for (Inputs& inputs : _inputs)
        if (inputs.manager.GetHandle() == manager.GetHandle()) return inputs;
    return _inputs.emplace_back(Inputs{.manager = &manager, .component = dynamic_cast<const Component*>(&manager)});
}

void AircraftInputController::ForgetWhoIsOff() {
    std::erase_if(_inputs, [](const Inputs& inputs) { return inputs.manager.IsDestroyed(); });
    const bool hasFuel = Unit()->Data()->Status().HasFuel();
    for (Inputs& inputs : _inputs) {
        if (!inputs.component || inputs.component->IsActiveAndEnabled()) continue;
        inputs = {.manager = inputs.manager,
                  .component = inputs.component,
                  .throttle = inputs.throttle,
                  .forsage = inputs.forsage && hasFuel};
    }
}

bool AircraftInputController::Any(bool Inputs::* button) const {
    return std::any_of(_inputs.begin(), _inputs.end(), [button](const Inputs& inputs) { return inputs.*button; });
}

void AircraftInputController::SetRoll(const Tracked& manager, float value) {
    Of(manager).roll = std::clamp(value, _minMinusRoll, _maxPlusRoll);
}

void AircraftInputController::SetPitch(const Tracked& manager, float value) {
    Of(manager).pitch = std::clamp(value, _minMinusPitch, _maxPlusPitch);
}

void AircraftInputController::SetThrottle(const Tracked& manager, float value) {
    Of(manager).throttle = absolutelyThrottleWasSetted ? absolutelyThrottle : value;
}

void AircraftInputController::SetBreak(const Tracked& manager, bool value) {
    Of(manager).brake = value || absolutelyThrottleWasSetted;
}

// ---- restrictions ----

void AircraftInputController::BlockMovement() {
    SetRestrictionsOnPitch(0, 0);
    SetRestrictionsOnRoll(0, 0);
}

void AircraftInputController::SetDefaultRestrictions() {
    SetRestrictionsOnPitch(1, -1);
    SetRestrictionsOnRoll(1, -1);
}

void AircraftInputController::SetRestrictionsOnPitch(float maxPlusPitch, float minMinusPitch) {
    _maxPlusPitch = maxPlusPitch;
    _minMinusPitch = minMinusPitch;
}

void AircraftInputController::SetRestrictionsOnRoll(float maxPlusRoll, float minMinusRoll) {
    _maxPlusRoll = maxPlusRoll;
    _minMinusRoll = minMinusRoll;
}

void AircraftInputController::SetAbsolutelyThrottle(bool set, float value) {
    absolutelyThrottleWasSetted = set;
    absolutelyThrottle = set ? value : 1;
}

// ---- what becomes of it ----

void AircraftInputController::OnStart() {
    Unit()->EventsManager().OnDie.Subscribe(this, &AircraftInputController::OnUnitDie);
}

void AircraftInputController::OnUnitDie(Units::Unit&) {
    Object().DestroyComponent(*this);
}

void AircraftInputController::OnFrame() {
    using AirMathf::ClampAroundOne;
    ForgetWhoIsOff();
    AircraftUnitData& data = *Unit()->AircraftData();

    FlightInputData& flight = *data.FlightInput();
    flight.Roll = ClampAroundOne(Roll());
    flight.Pitch = ClampAroundOne(Pitch());
    flight.Yaw = ClampAroundOne(Yaw());
    flight.Throttle = ClampAroundOne(Throttle());
    flight.AfterburnersOn = Forsage() && data.Status().HasFuel();
    flight.AirBrakes = Break();
    flight.View = View();

    BattleInputData& battle = data.BattleInput();
    battle.FirePrimary = FireCannon();
    battle.FireSecondary = FireMissiles();
    battle.UseRocketTraps = UseRocketTraps();

    if (IsAutoshooting()) ShootByItself();
}

bool AircraftInputController::IsAutoshooting() {
    if (_settingsVersion != ControlSettings::Version) {
        _settingsVersion = ControlSettings::Version;
        _isAutoshooting = ControlSettings::GetSettingValue(ControlSettingType::Autoshooting) == 1;
        if (!_isAutoshooting) SetFireCannon(*this, false);
    }
    return _isAutoshooting;
}

/// From the next frame on.
void AircraftInputController::ShootByItself() {
    const StatusData& status = Unit()->Data()->Status();
    const bool hasTarget = status.PrimaryWeaponTarget() != nullptr;
    const auto* weapon = hasTarget ? status.WeaponStatus.Find(status.PrimaryWeapon()) : nullptr;
    const float aimAngle = weapon ? (*weapon)->CurrentTrackingAngle : 0;
    SetFireCannon(*this, hasTarget && aimAngle < AUTOSHOOTING_ANGLE);
}

}  // namespace Corvane::Falvora::Units
