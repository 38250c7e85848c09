#pragma once

#include "data/rooms/RoomManager.h"
#include "units/UnitController.h"
#include "units/motherships/MothershipManager.h"

namespace Corvane::Falvora::Units {

/// Moves a mothership along its team's route. It sets out as far along as the round has gone, and a whole route takes
/// 60 % of the round. One that is under way goes on from where it is.
class SplineFollow : public UnitController {
public:
    using Base = UnitController;

    /// A map without routes has no manager.
    void Init(MothershipManager* mothershipManager, RoomManager& roomManager);

    /// It stays level where the route climbs or sinks.
    bool HoveringMode = false;
    /// Another client has moved it so far.
    bool IsUnderWay = false;
    /// The share of the route that lies behind it.
    float Progress() const { return float(_progress); }

    void OnStart() override;
    void OnFrame() override;

private:
    static constexpr double SHARE_OF_ROUND = 0.6;

    double RoundDuration() const;
    void TakePlace();

    Ref<MothershipManager> _mothershipManager;
    RoomManager* _roomManager = nullptr;
    Ref<SplinePath> _route;
    double _progress = 0;  // a frame's share is too small for single precision
};

}  // namespace Corvane::Falvora::Units
