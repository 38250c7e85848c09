#pragma once

#include <array>

#include "units/Unit.h"
#include "units/aircraft/AeroplaneComputerCommands.h"

namespace Corvane::Falvora::Units {

class AeroplaneChassisController;
class PhysicsController;

/// Warns the player in his cockpit: of ground ahead, missiles, a stall, an empty tank. The display hears of it as long
/// as there is reason for it; the voice repeats itself only now and then.
class AeroplaneComputer : public UnitController {
public:
    using Base = UnitController;
    // seconds
    static constexpr float TERRAIN_AHEAD_WARNING_REACH_TIME = 5;
    static constexpr float TERRAIN_AHEAD_GAIN_TIME = 0.5f;
    static constexpr float COMMAND_LOCK_TIME_AFTER_SPAWN = 0.5f;

    /// The voice keeps quiet if the same command came less than `delay` seconds ago.
    void ExecuteCommand(ComputerCommandType command, float delay, bool withSound);
    /// Ask once a frame: it is true once the danger has lasted for a while.
    bool CheckTerrainAhead();

    void OnFrame() override;

protected:
    void OnUnitInitialized(Units::Unit& unit) override;

private:
    void PlayVoice(ComputerCommandType command) const;
    void OnZeroFuel() { ExecuteCommand(ComputerCommandType::FUELZERO, 5, true); }
    void OnOutcomingHit(const HitRef&) { ExecuteCommand(ComputerCommandType::HIT, 5, true); }
    void OnUnitDie(Units::Unit& unit);

    /// When each was last said.
    std::array<float, std::size_t(ComputerCommandType::RETURNTOBATTLE) + 1> _commandDelays{};
    Ref<AircraftDollDataHolder> _dataHolder;
    Ref<AeroplaneChassisController> _chassis;
    float _terrainAheadGain = 0;  // for how many seconds the ground ahead has been too close
    float _spawnTime = 0;
};

}  // namespace Corvane::Falvora::Units
