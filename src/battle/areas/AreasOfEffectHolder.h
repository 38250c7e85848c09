#pragma once

#include <vector>

#include "core/Namespaces.h"

namespace Corvane::Falvora::Battle {

class AreaOfEffect;

/// All zones of the battle.
class AreasOfEffectHolder : public Tracked {
public:
    // Each zone does this for itself.
    void RegisterArea(AreaOfEffect& area);
    void UnregisterArea(AreaOfEffect& area);

    /// In the order in which they came.
    const std::vector<Ref<AreaOfEffect>>& AllAreas() const { return _allAreas; }

    Event<AreaOfEffect&> OnAreaAdded;
    Event<AreaOfEffect&> OnAreaRemoved;

private:
    std::vector<Ref<AreaOfEffect>> _allAreas;
};

}  // namespace Corvane::Falvora::Battle
