#pragma once

#include "battle/projectiles/RocketTrapsManager.h"
#include "units/UnitController.h"

namespace Corvane::Falvora::Units {

/// An aircraft's launcher of decoys. While the pilot holds its switch it spends flares and says so through the unit's
/// event manager; whenever that is said, on this device or another, a salvo leaves the aircraft.
class RocketTrapsController : public UnitController {
public:
    using Base = UnitController;
    static constexpr float USE_DELAY = 0.1f;  // seconds

    void Init(RocketTrapsManager& trapsManager) { _trapsManager = &trapsManager; }
    /// Another client flies the aircraft and counts its flares.
    void SetRemote(bool isRemote) { _isRemote = isRemote; }

    void OnStart() override;
    void OnFrame() override;

private:
    void OnRocketTrapUsed(Units::Unit& unit);
    Routine ReleaseSalvo();

    float _lastUse = 0;
    RocketTrapsManager* _trapsManager = nullptr;
    RoutineHandle _rocketTrapsRoute;
    bool _isRemote = false;
};

}  // namespace Corvane::Falvora::Units
