#pragma once

#include "flight/PhysicalAircraft.h"
#include "units/Unit.h"

namespace Corvane::Falvora::Units {

/// Binds an aircraft to the flight model on its visual model: it tunes the model as the item promises, gives it the
/// pilot's input, and lets it feel the weapons. Only what is piloted on this device flies by the model. Other aircraft
/// are moved by somebody else and have it switched off, but their tuning can be read all the same.
class PhysicsController : public UnitController {
public:
    using Base = UnitController;

    /// None before the unit has its visual model.
    PhysicalAircraft* Aircraft() const { return _aircraft.Get(); }

    void OnAttachedToUnit(Units::Unit& unit) override;
    void Clear() override;
    void EnterParts(UnitParts& parts) override { parts.PhysicsController = this; }

protected:
    void OnUnitInitialized(Units::Unit& unit) override;

private:
    void InitPhysics(bool startEngine);
    void SwitchOn(bool isFlying);
    std::shared_ptr<PhysicalSettings> GetAircraftSettings() const;
    void OnModelUpdated();
    void OnSpawn(Units::Unit& unit);
    void OnNoAmmo(WeaponController&);

    Ref<PhysicalAircraft> _aircraft;
};

}  // namespace Corvane::Falvora::Units
