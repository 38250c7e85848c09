#pragma once

#include "flight/FlightInput.h"
#include "flight/FlightParameters.h"
#include "flight/SurfaceOrientation.h"

namespace Corvane::Aldrix {

enum class ControlAxis { Pitch = 0, Yaw = 1, Roll = 2, PitchNRoll = 3 };

/// A part of an aircraft's model that swings about its hinge as the control surface does for which it stands. Those
/// that roll droop with the flaps, those that yaw split with the air brake.
class ImitationSurface : public Component {
public:
    /// The flight model calls it in every physics step.
    void UpdatePosition(const FlightParameters& flightParameters, const FlightInput& input);
    float GetCurrentValue(const FlightParameters& parameters) const;
    void SetNeutralPositionShift(float angleDegrees);

    /// In its own axes: about this it swings for a positive value, by so many degrees.
    const Vector3& HingeAxis() const { return _axis; }
    float PositiveAngle() const { return _positiveAngle; }

    ControlAxis ControlType() const { return _controlType; }
    void SetControlType(ControlAxis controlType) { _controlType = controlType; }
    SurfaceOrientation Orientation() const { return _orientation; }
    void SetOrientation(SurfaceOrientation orientation) { _orientation = orientation; }

    void OnCreate() override;
    void OnFrame() override;
    static void Describe(Type<ImitationSurface>& type);

private:
    Quaternion AboutHinge(float degrees) const { return FromAxisDegrees(_axis, degrees); }

    Vector3 _axisRotation{0};    // degrees that turn the hinge out of the part's left
    float _neutralRotation = 0;  // authored only
    float _positiveAngle = 45, _negativeAngle = 45;
    float _flapAngle = 0, _brakeAngle = 0;  // with flaps or brake full out
    ControlAxis _controlType = ControlAxis::Pitch;
    SurfaceOrientation _orientation = SurfaceOrientation::Right;
    Vector3 _forceVector{0};  // authored only

    Vector3 _axis{-1, 0, 0};
    Quaternion _neutral = NoRotation;
    Quaternion _maxRotation = NoRotation, _minRotation = NoRotation;
    Quaternion _currentNeutral = NoRotation, _targetNeutral = NoRotation;
    Quaternion _currentRotation = NoRotation, _beginUpdateRotation = NoRotation;  // of the last step
    float _updateLerp = 0;  // how far it is on the way from the one to the other
};

}  // namespace Corvane::Aldrix
