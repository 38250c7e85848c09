#pragma once

#include "game/dev/tools/AxisDetector.h"

namespace Corvane::Falvora {

/// Shows how far the device has been turned since the start, by its gyroscope and by gravity.
class GyroAxisTester : public Component {
public:
    static void Describe(Type<GyroAxisTester>& type);

    /// Tilt and heading, in radians. The heading fades where the device lies nearly flat.
    static Vector2 GravityRotation(const Vector3& gravity);

    void OnStart() override { StartRoutine(Calibrate()); }
    void OnStep() override;

private:
    static constexpr float FlatTilt = 0.09424778f;

    Routine Calibrate();
    static Vector3 Gravity();
    /// The turn since the start, without the part around the vertical.
    Vector3 GyroInput() const;

    Ref<AxisDetector> _axisX, _axisY, _axisZ, _axisXUnbiased, _axisYUnbiased, _axisZUnbiased;
    Ref<Text> _console;
    Quaternion _invertedInitialGyroPosition = NoRotation;
    float _correctAttitudeTime = -1;  // when the first reading came
    Vector2 _initialGravityRotation{0};
};

}  // namespace Corvane::Falvora
