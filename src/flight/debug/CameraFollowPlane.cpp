#include "flight/debug/CameraFollowPlane.h"

namespace Corvane::Aldrix::Test {

void CameraFollowPlane::Describe(Type<CameraFollowPlane>& type) {
    using Self = CameraFollowPlane;
    type.Fields<&Self::_planeCameraPosition, &Self::_aircraft, &Self::_positionSpeed, &Self::_rotationSpeed,
                &Self::_distance>();
}

void CameraFollowPlane::OnFrame() {
    if (!_aircraft || !_planeCameraPosition) return;
    const Vector3 behind = _planeCameraPosition->Position() - _aircraft->Object().Forward() * _distance;
    Object().SetPosition(SmoothDamp(Object().Position(), behind, _positionVelocity, _positionSpeed, Time::Delta()));

    const Vector3 course = _aircraft->FlightParameters().CourseRotation * DegreesPerRadian;
    const bool staysLevel = _aircraft->AircraftInput().AutopilotOn;
    const Quaternion wanted = staysLevel ? FromEulerDegrees(-course.y, course.x, 0) : _planeCameraPosition->Rotation();
    Object().SetRotation(Slerp(Object().Rotation(), wanted, _rotationSpeed));
}

}  // namespace Corvane::Aldrix::Test
