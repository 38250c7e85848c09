#include "units/aircraft/PhysicsController.h"

#include "battle/spawning/SpawnPoint.h"
#include "battle/weapons/WeaponController.h"
#include "engine/base/Log.h"
#include "engine/physics/RigidBody.h"
#include "flight/AircraftControlModule.h"
#include "flight/FlapsControl.h"
#include "units/aircraft/AircraftTuning.h"
#include "units/aircraft/WeaponAirdynamics.h"

namespace Corvane::Falvora::Units {

void PhysicsController::OnAttachedToUnit(Units::Unit& unit) {
    Base::OnAttachedToUnit(unit);
    const UnitControlType controlType = unit.Data()->Status().controlType;
    InitPhysics(controlType == UnitControlType::AircraftBot || controlType == UnitControlType::AircraftUser);
}

void PhysicsController::InitPhysics(bool startEngine) {
    SceneObject& model = *Unit()->Doll();
    _aircraft = model.Get<PhysicalAircraft>();
    if (startEngine) {
        _aircraft->SetRigidbody(Object().GetOrAdd<RigidBody>());
    } else if (auto* body = Object().Get<RigidBody>()) {
        Object().DestroyComponent(*body);  // it has been flown here until now
    }
    model.Get<AircraftControlModule>()->SetInpudData(Unit()->AircraftData()->FlightInput());
    _aircraft->SetFlightParameters(Unit()->Data()->Flight());
    SwitchOn(startEngine);
}

void PhysicsController::SwitchOn(bool isFlying) {
    _aircraft->SetEnginesOn(isFlying);
    _aircraft->SetEnabled(isFlying);
    if (auto* controlModule = _aircraft->Get<AircraftControlModule>()) controlModule->SetEnabled(isFlying);
    if (auto* flaps = _aircraft->Get<FlapsControl>()) flaps->SetEnabled(isFlying);
}

void PhysicsController::OnUnitInitialized(Units::Unit& unit) {
    const StatusData& status = unit.Data()->Status();
    IUnitEventManager& events = unit.EventsManager();
    if (status.IsUnderControl) events.OnWeaponNoAmmo.Subscribe(this, &PhysicsController::OnNoAmmo);
    _aircraft->Debug = status.controlType == UnitControlType::AircraftUser;

    AircraftCalculations::SetUpWeaponAirdynamics(unit);
    auto settings = GetAircraftSettings();
    _aircraft->SetHullPhysicalParameters(settings);
    unit.AircraftData()->PhysicalData().PhysicalSettings = std::move(settings);

    unit.AircraftData()->Profile()->OnUpdated.Subscribe(this, &PhysicsController::OnModelUpdated);
    events.OnSpawn.Subscribe(this, &PhysicsController::OnSpawn);
    OnModelUpdated();
}

/// A copy of the tuning for this aircraft alone.
std::shared_ptr<PhysicalSettings> PhysicsController::GetAircraftSettings() const {
    const Model::Aircraft& item = *Unit()->AircraftData()->Profile();
    auto settings = LoadTuningFor(item);
    if (!settings)
        throw InvalidOperationError("There is no flight tuning Dolls/PhysicalSettings/" + item.ResourcesName());
    return settings;
}

void PhysicsController::OnModelUpdated() {
    AircraftUnitData& data = *Unit()->AircraftData();
    AircraftPhysicalData& physical = data.PhysicalData();
    physical.PhysicalModification = AircraftCalculations::CreatePhysicalModificationFor(*data.Profile());
    physical.MaxSpeed = physical.PhysicalSettings->GetMaxSpeed(true, physical.PhysicalModification.Drag);
}

void PhysicsController::OnSpawn(Units::Unit& unit) {
    if (unit.Data()->Status().controlType == UnitControlType::AircraftRemote) return;
    if (auto* spawnPoint = dynamic_cast<AircraftSpawnPoint*>(unit.SpawnedAt())) {
        _aircraft->SetInitialVelocity(float(spawnPoint->initialSpeed));
    } else {
        Log::Error("Unit with PhysicsController spawned on non AircraftSpawnPoint spawn point");
    }
}

/// What is fired weighs no longer, and doesn't brake.
void PhysicsController::OnNoAmmo(WeaponController&) {
    AircraftCalculations::SetUpWeaponAirdynamics(*Unit());
}

void PhysicsController::Clear() {
    Base::Clear();
    if (!_aircraft) return;
    _aircraft->AircraftInput().AutopilotOn = false;
    SwitchOn(false);
}

}  // namespace Corvane::Falvora::Units
