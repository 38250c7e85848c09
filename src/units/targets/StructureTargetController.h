#pragma once

#include "units/targets/TargetController.h"

namespace Corvane::Falvora::Units {

/// That of a gun or launcher: it looks along the barrel. Air defence sees all that its mount can reach.
class StructureTargetController : public TargetController {
public:
    using Base = TargetController;

    bool IsInViewOfWeapon(const Weapon* weapon, const TargetInfo& target) const override;
    /// Zero without a barrel, and then everything counts as straight ahead.
    Vector3 GetForwardDirection() const override { return _barrel ? _barrel->Forward() : ZeroVector; }
    /// From its feet it would look through the slope that it stands on.
    Vector3 GetViewpoint() const override { return _barrel ? _barrel->Position() : Base::GetViewpoint(); }

protected:
    void OnUnitInitialized(Units::Unit& unit) override;

private:
    Ref<SceneObject> _barrel;
};

}  // namespace Corvane::Falvora::Units
