#include "game/dev/tools/GyroAxisTester.h"

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/input/Input.h"
#include "flight/AirMathf.h"
#include "game/dev/tools/GyroInputDebugger.h"

namespace Corvane::Falvora {

static std::string Written(const Vector2& v) {
    return FormatText("({0:F2}, {1:F2})", v.x, v.y);
}

static std::string Written(const Vector3& v) {
    return FormatText("({0:F2}, {1:F2}, {2:F2})", v.x, v.y, v.z);
}

void GyroAxisTester::Describe(Type<GyroAxisTester>& type) {
    using Self = GyroAxisTester;
    type.Fields<&Self::_axisX, &Self::_axisY, &Self::_axisZ, &Self::_axisXUnbiased, &Self::_axisYUnbiased,
                &Self::_axisZUnbiased, &Self::_console>();
}

Routine GyroAxisTester::Calibrate() {
    Input& input = Input::Current();
    if (!input.DeviceTilt().hasGyroscope) input.SimulateTilt(true);
    input.SwitchGyroscope(true);
    co_await NextFrame();
    _invertedInitialGyroPosition = Inverse(input.DeviceTilt().attitude);
    _initialGravityRotation = GravityRotation(Gravity());
}

Vector3 GyroAxisTester::Gravity() {
    return Input::Current().DeviceTilt().gravity * Vector3(1, 1, -1);
}

Vector2 GyroAxisTester::GravityRotation(const Vector3& gravity) {
    const float tilt = std::acos(std::clamp(gravity.z, -1.0f, 1.0f));
    const float heading = std::atan2(gravity.y, gravity.x) * std::min(1.0f, tilt / FlatTilt);
    return Vector2(tilt, heading) * (gravity.y < 0 ? -1.0f : 1.0f);
}

Vector3 GyroAxisTester::GyroInput() const {
    const AxisAngle turn = ToAxisAngle(_invertedInitialGyroPosition * Input::Current().DeviceTilt().attitude);
    const Vector3 gravity = Gravity(), rotation = turn.axis * turn.degrees / DegreesPerRadian;
    const Vector3 aroundGravity = gravity * Dot(rotation, gravity), rest = rotation - aroundGravity;
    for (const std::string& line : {std::string("______"), "grav " + Written(gravity), "rv " + Written(rotation),
                                    "gar " + Written(aroundGravity), "rvNY " + Written(rest)})
        Log::Information(line);

    const Vector3 degrees = ToEulerDegrees(FromAxisDegrees(Normalize(rest), Length(rest) * DegreesPerRadian));
    return Vector3(DeltaDegrees(0, degrees.x), DeltaDegrees(0, degrees.y), DeltaDegrees(0, degrees.z)) /
           DegreesPerRadian;
}

void GyroAxisTester::RecordRate(const Vector3& rate) {
    _maximalRotRate = glm::max(_maximalRotRate, glm::abs(rate));
    _rateSumm += rate;
    ++_rateCount;
    _rateBuffer.Push(rate);
}

void GyroAxisTester::LogRates() const {
    if (_rateCount == 0) return;
    Vector3 recent(0);
    for (const Vector3& rate : _rateBuffer) recent += rate / float(_rateBuffer.Count());
    GyroInputDebugger::LogX(recent.x);
    GyroInputDebugger::LogY(recent.y);
    GyroInputDebugger::Log("recent rate " + Written(recent));
    GyroInputDebugger::Log("average rate " + Written(_rateSumm / float(_rateCount)));
    GyroInputDebugger::Log("maximal rate " + Written(_maximalRotRate));
}

void GyroAxisTester::OnStep() {
    const Tilt& tilt = Input::Current().DeviceTilt();
    if (_correctAttitudeTime < 0 && tilt.attitude != Quaternion(0, 0, 0, 0)) _correctAttitudeTime = Time::Now();
    RecordRate(tilt.rotationRate);
    const Vector2 current = GravityRotation(Gravity());
    const Vector2 result = Vector2(AirMathf::DeltaRadianAngle(_initialGravityRotation.x, current.x),
                                   AirMathf::DeltaRadianAngle(_initialGravityRotation.y, current.y)) /
                           Pi;

    const Vector3 input = GyroInput();
    _axisX->SetValue(input.x);
    _axisY->SetValue(input.y);
    _axisZ->SetValue(input.z);
    for (const auto& bar : {_axisXUnbiased, _axisYUnbiased, _axisZUnbiased}) bar->SetValue(0);
    _console->SetText("update interval " + FixedText(tilt.updateInterval, 3) + "\ngravity " + Written(Gravity()) +
                      "\ninitial gravity rot " + Written(_initialGravityRotation * DegreesPerRadian) +
                      "\ncurr gravity rot " + Written(current * DegreesPerRadian) + "\nresult rotation " +
                      Written(result * DegreesPerRadian));
}

}  // namespace Corvane::Falvora
