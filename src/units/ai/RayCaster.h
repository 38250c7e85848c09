#pragma once

#include "engine/physics/Physics.h"
#include "units/Unit.h"

namespace Corvane::Falvora::Units {

/// A computer pilot's eyes for what is in his way: one ray along the nose in every physics step, and four around it
/// when that one hits or the flight assistant asks for them. These keep their last results in between.
class RayCaster : public UnitController {
public:
    using Base = UnitController;

    bool castForward = true;
    bool castAround = false;  // even if the way ahead is free

    /// As far as the aircraft flies in four seconds.
    float CastRange() const { return 4 * Unit()->Data()->Flight()->SpeedModulo; }

    const RayHit& ForwardHit() const { return _forwardHit; }
    const RayHit& ForwardUpHit() const { return _forwardUpHit; }
    const RayHit& ForwardDownHit() const { return _forwardDownHit; }
    const RayHit& ForwardLeftHit() const { return _forwardLeftHit; }
    const RayHit& ForwardRightHit() const { return _forwardRightHit; }
    bool ForwardAlert() const { return bool(_forwardHit); }
    bool ForwardUpAlert() const { return bool(_forwardUpHit); }
    bool ForwardDownAlert() const { return bool(_forwardDownHit); }
    bool ForwardLeftAlert() const { return bool(_forwardLeftHit); }
    bool ForwardRightAlert() const { return bool(_forwardRightHit); }
    bool AroundAlert() const {
        return ForwardUpAlert() || ForwardDownAlert() || ForwardLeftAlert() || ForwardRightAlert();
    }

    void EnterParts(UnitParts& parts) override { parts.RayCaster = this; }
    void OnCreate() override;
    void OnStep() override;

private:
    RayHit Cast(const Vector3& localDirection) const;

    RayHit _forwardHit, _forwardUpHit, _forwardDownHit, _forwardLeftHit, _forwardRightHit;
    Layers::Mask _collisionMask = 0;
};

}  // namespace Corvane::Falvora::Units
