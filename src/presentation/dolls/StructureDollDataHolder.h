#pragma once

#include "presentation/dolls/DollDataHolder.h"

namespace Corvane::Falvora::Units {

/// That of a gun or launcher on a mothership or on the ground.
class StructureDollDataHolder : public DollDataHolder {
public:
    using Base = DollDataHolder;

    /// Turns sideways.
    SceneObject* Turret() const { return _turret.Get(); }
    /// Turns up and down; it fires forward.
    SceneObject* Barrel() const { return _barrel.Get(); }

    static void Describe(Type<StructureDollDataHolder>& type);

private:
    Ref<SceneObject> _turret, _barrel;
};

}  // namespace Corvane::Falvora::Units
