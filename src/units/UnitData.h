#pragma once

#include "flight/FlightInputData.h"
#include "flight/FlightParameters.h"
#include "flight/PhysicsModification.h"
#include "units/BattleData.h"
#include "units/BattleInputData.h"
#include "units/StatusData.h"

namespace Corvane::Aldrix {
class PhysicalSettings;
}

namespace Corvane::Falvora::Units {

class Unit;

/// All that is known of one unit. Shared, because others read it after the unit's end: who dealt how much damage, and
/// what was flown.
class UnitData {
public:
    virtual ~UnitData() = default;

    BattleData& Battle() { return _battle; }
    StatusData& Status() { return _status; }
    /// Shared with the flight model, which writes it.
    const std::shared_ptr<FlightParameters>& Flight() const { return _flight; }
    BattleInputData& BattleInput() { return _battleInput; }

protected:
    explicit UnitData(StatusData status) : _status(std::move(status)) {}

private:
    BattleData _battle;
    StatusData _status;
    std::shared_ptr<FlightParameters> _flight = std::make_shared<FlightParameters>();
    BattleInputData _battleInput;
};

/// How an aircraft flies according to its item and its weapons.
struct AircraftPhysicalData {
    std::shared_ptr<Aldrix::PhysicalSettings> PhysicalSettings;
    PhysicsModification PhysicalModification;  // of the fitted weapons, with ammunition or without
    float MaxSpeed = 0;                        // in level flight at sea level with afterburner, m/s
};

class AircraftUnitData : public UnitData {
public:
    explicit AircraftUnitData(std::shared_ptr<Aircraft> aircraft);

    /// Shared with the control module, which reads it.
    const std::shared_ptr<FlightInputData>& FlightInput() const { return _flightInput; }
    const std::shared_ptr<Aircraft>& Profile() const { return _profile; }
    AircraftPhysicalData& PhysicalData() { return _physicalData; }

private:
    std::shared_ptr<FlightInputData> _flightInput = std::make_shared<FlightInputData>();
    std::shared_ptr<Aircraft> _profile;
    AircraftPhysicalData _physicalData;
};

class StructureUnitData : public UnitData {
public:
    explicit StructureUnitData(std::shared_ptr<Structure> structure);
    const std::shared_ptr<Structure>& Constant() const { return _constant; }

private:
    std::shared_ptr<Structure> _constant;
};

class AirDefenceUnitData : public UnitData {
public:
    explicit AirDefenceUnitData(std::shared_ptr<AirDefence> airDefence);
    const std::shared_ptr<AirDefence>& Constant() const { return _constant; }

private:
    std::shared_ptr<AirDefence> _constant;
};

enum class MothershipState { Default = 0, Weak = 1 };

class MothershipUnitData : public UnitData {
public:
    explicit MothershipUnitData(std::shared_ptr<Mothership> mothership);
    const std::shared_ptr<Mothership>& Constant() const { return _constant; }
    /// Its living structures.
    std::vector<Ref<Unit>>& Cannons() { return _cannons; }

    MothershipState State = MothershipState::Default;  // weak once the last structure has fallen

private:
    std::shared_ptr<Mothership> _constant;
    std::vector<Ref<Unit>> _cannons;
};

}  // namespace Corvane::Falvora::Units
