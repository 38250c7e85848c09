#pragma once

#include "presentation/dolls/DollDataHolder.h"
#include "units/ItemSlot.h"

namespace Corvane::Falvora {

inline namespace Effects {
class AircraftEngine;
}

inline namespace Units {

class MothershipDollDataHolder : public DollDataHolder {
public:
    using Base = DollDataHolder;

    /// Places of its guns and launchers.
    const std::vector<ItemSlot>& Slots() const { return _slots; }
    /// The area in which friends are repaired is made below it.
    SceneObject* RestorePoint() const { return _restorePoint.Get(); }
    const Effect& RestoreAreaPrefab() const { return _restoreAreaPrefab; }

    void OnEnable() override;
    void OnValidate() override;
    static void Describe(Type<MothershipDollDataHolder>& type);

private:
    std::vector<ItemSlot> _slots;
    Ref<SceneObject> _restorePoint;
    Effect _restoreAreaPrefab;
    std::vector<Ref<AircraftEngine>> _aircraftEngines;  // its flames, which always burn fully; all of the model's
};

}  // namespace Units
}  // namespace Corvane::Falvora
