#pragma once

#include "units/UnitController.h"

namespace Corvane::Falvora {

inline namespace Battle {
class AreaOfEffect;
}

inline namespace Units {

/// Keeps the area above a mothership in which aircraft of its team are repaired, and get ammunition and flares.
class MothershipRestoreAreaController : public UnitController {
public:
    using Base = UnitController;

    void Clear() override;

protected:
    void OnUnitInitialized(Units::Unit& unit) override;

private:
    void OnStructureSpawned(Units::Unit& structure);
    void OnStructureDestroyed(Units::Unit& structure);

    Ref<AreaOfEffect> _area;
};

}  // namespace Units
}  // namespace Corvane::Falvora
