#include "units/aircraft/AeroplaneComputer.h"

#include "core/scene/GameLayers.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Time.h"
#include "presentation/dolls/AircraftDollDataHolder.h"
#include "units/aircraft/AeroplaneChassisController.h"

namespace Corvane::Falvora::Units {

void AeroplaneComputer::OnUnitInitialized(Units::Unit& unit) {
    unit.Data()->Status().OnZeroFuel.Subscribe(this, &AeroplaneComputer::OnZeroFuel);
    unit.Data()->Battle().OnOutcomingHit.Subscribe(this, &AeroplaneComputer::OnOutcomingHit);
    unit.EventsManager().OnDie.Subscribe(this, &AeroplaneComputer::OnUnitDie);
    _dataHolder = unit.AircraftDataHolder();
    _chassis = unit.FindController<AeroplaneChassisController>();
    _spawnTime = Time::Now();
}

void AeroplaneComputer::OnUnitDie(Units::Unit& unit) {
    unit.Data()->Status().OnZeroFuel.Unsubscribe(this, &AeroplaneComputer::OnZeroFuel);
    unit.Data()->Battle().OnOutcomingHit.Unsubscribe(this, &AeroplaneComputer::OnOutcomingHit);
}

void AeroplaneComputer::OnFrame() {
    if (Unit()->Data()->Status().IsDead || !_dataHolder) return;
    if (Time::Now() - _spawnTime < COMMAND_LOCK_TIME_AFTER_SPAWN) return;

    if (_chassis && _chassis->GetGearState() == AircraftPartAnimationState::On) {
        ExecuteCommand(ComputerCommandType::CHASSIS, 1, true);
    } else if (CheckTerrainAhead()) {
        ExecuteCommand(ComputerCommandType::PULL_UP, 1.5f, true);
    }
    const FlightParameters& flight = *Unit()->Data()->Flight();
    if (flight.AngleOfAttack > flight.CriticalAngleOfAttack)
        ExecuteCommand(ComputerCommandType::CRITICALANGLE, 5, true);
    if (flight.SpeedModulo <= flight.StallSpeed) ExecuteCommand(ComputerCommandType::STALLWARNING, 5, true);
    if (flight.SpeedModulo <= flight.SpeedLow()) ExecuteCommand(ComputerCommandType::LOWSPEED, 5, true);
    if (!Unit()->Data()->Battle().RegistratedMissiles().empty()) ExecuteCommand(ComputerCommandType::MISSILE, 1, true);
}

static bool IsAircraft(const RayHit& hit) {
    const Unit* unit = hit ? hit.collider->Object().GetAbove<Unit>() : nullptr;
    return unit && unit->AircraftData();
}

/// Another aircraft ahead will have flown on; behind it only the land counts.
bool AeroplaneComputer::CheckTerrainAhead() {
    constexpr Layers::Mask NoObstacle =
        1u << GameLayers::LocalPlayer | 1u << GameLayers::Projectile | 1u << GameLayers::Debris;
    const auto look = [this](Layers::Mask passedOver) {
        constexpr float Reach = 1500;
        return Physics::Raycast(Object().Position(), Object().Forward(), Reach, ~passedOver);
    };
    RayHit ahead = look(NoObstacle);
    if (IsAircraft(ahead)) ahead = look(NoObstacle | 1u << GameLayers::Enemy);
    const float safeDistance = Unit()->Data()->Flight()->SpeedModulo * TERRAIN_AHEAD_WARNING_REACH_TIME;
    const bool isClose = ahead && ahead.distance < safeDistance;
    _terrainAheadGain = isClose ? _terrainAheadGain + Time::Delta() : 0;
    return _terrainAheadGain > TERRAIN_AHEAD_GAIN_TIME;
}

void AeroplaneComputer::ExecuteCommand(ComputerCommandType command, float delay, bool withSound) {
    Unit()->EventsManager().CommitComputerCommand(command);
    float& lastTime = _commandDelays.at(std::size_t(command));
    if (Time::Now() - lastTime < delay) return;
    lastTime = Time::Now();
    if (withSound) PlayVoice(command);
}

void AeroplaneComputer::PlayVoice(ComputerCommandType command) const {
    const auto& voices = _dataHolder->ComputerCommandVoices();
    const ComputerCommand* entry = voices ? voices->Find(command) : nullptr;
    if (!entry) {
        Log::Error("Cant find command: " + EnumToText(command));
        return;
    }
    const std::shared_ptr<SoundClip> voice = entry->GetRandomVoice();
    if (entry->VoiceChance() >= Random::Shared().Value() && voice) _dataHolder->PlayOnce(voice, "Voice");
}

}  // namespace Corvane::Falvora::Units
