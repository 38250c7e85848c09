#include "units/aircraft/AeroplaneFlightControlSurfaces.h"

#include "engine/anim/Animator.h"
#include "flight/ImitationSurface.h"

namespace Corvane::Falvora::Units {

static const NameId SurfacesSpeed{"Speed"};

void FlightControlSurface::Describe(Type<FlightControlSurface>& type) {
    type.Fields<&FlightControlSurface::mSurface, &FlightControlSurface::mRotationMax,
                &FlightControlSurface::mRotationVector>();
}

void FlightControlSurface::Setup() {
    _defaultRotation = mSurface->LocalRotation();
}

void AeroplaneFlightControlSurfaces::Describe(Type<AeroplaneFlightControlSurfaces>& type) {
    using Self = AeroplaneFlightControlSurfaces;
    type.Fields<&Self::_animator, &Self::mRudders, &Self::mElevators, &Self::mAilerons>();
}

void AeroplaneFlightControlSurfaces::OnValidate() {
    if (!_animator) _animator = Get<Animator>();
}

void AeroplaneFlightControlSurfaces::OnStart() {
    _unit = Object().GetAbove<Unit>();
    if (_unit && _unit->Data()->Status().controlType == UnitControlType::AircraftRemote) TakeOverImitations();
    for (Surfaces* surfaces : {&mRudders, &mElevators, &mAilerons})
        for (FlightControlSurface& surface : *surfaces) surface.Setup();
    if (_animator && !_animator->HasParameter(SurfacesSpeed)) _animator = nullptr;
}

/// An elevon counts as an elevator.
void AeroplaneFlightControlSurfaces::TakeOverImitations() {
    for (ImitationSurface* part : Object().GetAllBelow<ImitationSurface>()) {
        part->SetEnabled(false);
        const ControlAxis control = part->ControlType();
        Surfaces& kind = control == ControlAxis::Yaw ? mRudders : control == ControlAxis::Roll ? mAilerons : mElevators;
        kind.emplace_back(part->Object(), part->PositiveAngle(), part->HingeAxis());
    }
}

void AeroplaneFlightControlSurfaces::OnFrame() {
    if (!_unit) return;
    const FlightInputData& input = *_unit->AircraftData()->FlightInput();
    Turn(mRudders, input.Yaw);
    Turn(mElevators, input.Pitch);
    Turn(mAilerons, input.Roll);
    if (!_animator) return;
    _animationSpeed = SmoothDamp(_animationSpeed, input.Throttle, _animationSpeedRef, 1, Time::Delta());
    _animator->SetFloat(SurfacesSpeed, _animationSpeed);
}

void AeroplaneFlightControlSurfaces::Turn(const Surfaces& surfaces, float input) {
    for (const FlightControlSurface& surface : surfaces) {
        const Vector3 angles = surface.RotationVector() * (input * surface.RotationMax());
        const Quaternion wanted = surface.Rotation() * FromEulerDegrees(angles);
        SceneObject& part = surface.Transform();
        part.SetLocalRotation(Slerp(part.LocalRotation(), wanted, Time::Delta() * ELEVATORS_SPEED));
    }
}

}  // namespace Corvane::Falvora::Units
