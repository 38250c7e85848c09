#include "battle/areas/AreasOfEffectHolder.h"

#include "battle/areas/AreaOfEffect.h"

namespace Corvane::Falvora::Battle {

void AreasOfEffectHolder::RegisterArea(AreaOfEffect& area) {
    _allAreas.push_back(&area);
    OnAreaAdded(area);
}

void AreasOfEffectHolder::UnregisterArea(AreaOfEffect& area) {
    if (std::erase(_allAreas, Ref(&area)) > 0) OnAreaRemoved(area);
}

}  // namespace Corvane::Falvora::Battle
