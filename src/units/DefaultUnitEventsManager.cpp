/*
 * Tells the subscribers of the unit's end before its scene object is ended, so they run first.
 */
#include "units/DefaultUnitEventsManager.h"

#include "core/scene/SceneUtility.h"

namespace Corvane::Falvora::Units {

void DefaultUnitEventsManager::Destroy(Unit& unit) {
    OnDestroyed(unit);
    Utility::InterceptDestroy(_parent.Get());
}

}  // namespace Corvane::Falvora::Units
