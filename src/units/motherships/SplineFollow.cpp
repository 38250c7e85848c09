#include "units/motherships/SplineFollow.h"

#include "engine/anim/SplinePath.h"
#include "engine/base/Log.h"
#include "engine/scene/Time.h"
#include "units/Unit.h"

namespace Corvane::Falvora::Units {

void SplineFollow::Init(MothershipManager* mothershipManager, RoomManager& roomManager) {
    _mothershipManager = mothershipManager;
    _roomManager = &roomManager;
}

void SplineFollow::OnStart() {
    if (_mothershipManager) _route = _mothershipManager->GetRoute(Unit()->TeamId());
    if (!_route) return Log::Error("There is no route for the mothership of team " + std::to_string(Unit()->TeamId()));
    _progress = IsUnderWay ? _route->NearestTo(Object().Position()) : _roomManager->PassedSeconds() / RoundDuration();
    TakePlace();
}

void SplineFollow::OnFrame() {
    if (!_route) return;
    _progress += Time::Delta() / (SHARE_OF_ROUND * RoundDuration());
    TakePlace();
}

double SplineFollow::RoundDuration() const {
    constexpr double Endless = 2147483648.0;
    const int seconds = _roomManager->TotalRoundDuration();
    return seconds != 0 ? seconds : Endless;
}

void SplineFollow::TakePlace() {
    Vector3 heading = _route->DirectionAt(Progress());
    if (HoveringMode) heading.y = 0;
    Object().SetPose(_route->PointAt(Progress()), LookRotation(heading));
}

}  // namespace Corvane::Falvora::Units
