#pragma once

#include "core/RingBuffer.h"
#include "game/dev/tools/AxisDetector.h"

namespace Corvane::Falvora {

/// Shows how far the device has been turned since the start, by its gyroscope and by gravity. How fast it
/// turns goes to the GyroInputDebugger, if there is one.
class GyroAxisTester : public Component {
public:
    static void Describe(Type<GyroAxisTester>& type);

    /// Tilt and heading, in radians. The heading fades where the device lies nearly flat.
    static Vector2 GravityRotation(const Vector3& gravity);

    void OnStart() override { StartRoutine(Calibrate()); }
    void OnStep() override;
    void OnFrame() override { LogRates(); }

private:
    static constexpr float FlatTilt = 0.09424778f;
    static constexpr int RecentRates = 8;

    Routine Calibrate();
    static Vector3 Gravity();
    /// The turn since the start, without the part around the vertical.
    Vector3 GyroInput() const;
    void RecordRate(const Vector3& rate);
    void LogRates() const;

    Ref<AxisDetector> _axisX, _axisY, _axisZ, _axisXUnbiased, _axisYUnbiased, _axisZUnbiased;
    Ref<Text> _console;
    Quaternion _invertedInitialGyroPosition = NoRotation;
    float _correctAttitudeTime = -1;  // when the first reading came
    Vector2 _initialGravityRotation{0};

    // Radians a second around each axis, of all steps so far.
    Vector3 _maximalRotRate{0}, _rateSumm{0};
    int _rateCount = 0;
    RingBuffer<Vector3> _rateBuffer{RecentRates};
};

}  // namespace Corvane::Falvora
