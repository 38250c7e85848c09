#include "units/motherships/MothershipManager.h"

#include "units/motherships/MothershipRoteManager.h"

namespace Corvane::Falvora::Units {

void MothershipManager::OnCreate() {
    for (MothershipRoteManager* route : Object().GetAllBelow<MothershipRoteManager>())
        _rotes[route->TeamIndex()] = route->Spline();
}

SplinePath* MothershipManager::GetRoute(int teamIndex) const {
    const Ref<SplinePath>* route = _rotes.Find(teamIndex);
    return route ? route->Get() : nullptr;
}

}  // namespace Corvane::Falvora::Units
