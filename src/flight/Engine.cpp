#include "flight/Engine.h"

#include "engine/scene/Time.h"
#include "flight/AirMathf.h"

namespace Corvane::Aldrix {

void Engine::Describe(Type<Engine>& type) {
    type.Fields<&Engine::_enableRoll, &Engine::_orientation, &Engine::_nozzleSizePivot, &Engine::_nozzleSizeToThrottle,
                &Engine::_nozzleRotationPivot, &Engine::_testMode, &Engine::_testPositioning>();
}

Vector3 Engine::GetForce(const FlightParameters& parameters, const FlightInput& input,
                         const PhysicsModification& modification) {
    float full = input.AfterburnersOn ? _engineData->AfterburnerForce() : _engineData->MaxForce();
    if (_engineData->TwinEngine()) full *= 0.5f;
    full = std::max((full + modification.EngineForce) * GetArcadeMultiplier(parameters), 0.0f);
    const float thrust = Lerp(_engineData->MinimalForce(), full, input.Throttle());
    return Object().Forward() * (thrust * _engineData->EvaluateEngineForce(parameters.Altitude));
}

float Engine::GetArcadeMultiplier(const FlightParameters& parameters) {
    if (parameters.StallSpeed == 0) return 1;
    const float slowness = Clamp01((parameters.SpeedLow() - parameters.SpeedModulo) / parameters.SpeedLow());
    const float level = std::cos(parameters.CourseRotation.y);
    return 1 + 1.5f * slowness * level * level * level;
}

void Engine::SetControls(const FlightInput& input) {
    _throttle = (_testMode ? _testPositioning.z : input.Throttle()) * (input.AfterburnersOn ? 2.0f : 1.0f);
    _targetXValue = input.Yaw();
    _targetYValue = input.Pitch();
    if (_engineData->TwinEngine())
        _targetYValue += _orientation == SurfaceOrientation::Right ? input.Roll() : -input.Roll();
}

void Engine::OnStart() {
    const float x = _engineData->XAngle(), y = _engineData->YAngle();
    _maxY = FromAxisDegrees(Axis::Right, y);
    _minY = FromAxisDegrees(Axis::Right, -y);
    _maxX = FromAxisDegrees(-Axis::Up, x);
    _minX = FromAxisDegrees(Axis::Up, x);
    if (_nozzleRotationPivot) {
        const SceneObject& axes = Object().Parent() ? *Object().Parent() : Object();
        _nozzleRotator.emplace(*_nozzleRotationPivot, axes, x, y);
    }
}

void Engine::OnStep() {
    Swivel();
    ResizeNozzle();
}

void Engine::Swivel() {
    constexpr float FollowRate = 6;  // 1/s
    if (_testMode) {
        _targetXValue = _testPositioning.x;
        _targetYValue = _testPositioning.y;
    }
    _currentXValue += Time::FixedStep * FollowRate * (_targetXValue - _currentXValue);
    _currentYValue += Time::FixedStep * FollowRate * (_targetYValue - _currentYValue);

    const Quaternion sideways = AirMathf::QuaternionSlerp3(_minX, _neutral, _maxX, _currentXValue);
    const Quaternion upwards = AirMathf::QuaternionSlerp3(_minY, _neutral, _maxY, _currentYValue);
    const float share = 0.5f - 0.5f * std::fabs(_currentXValue) + 0.5f * std::fabs(_currentYValue);
    Object().SetLocalRotation(Slerp(sideways, upwards, share));
    if (_nozzleRotator) _nozzleRotator->SetValues(_currentXValue, _currentYValue);
}

void Engine::ResizeNozzle() {
    if (!_nozzleSizePivot || !_throttle) return;
    _currentNozzleSize = Lerp(_currentNozzleSize, _nozzleSizeToThrottle.At(*_throttle), 0.06f);
    _nozzleSizePivot->SetLocalScale(Vector3(_currentNozzleSize));
}

}  // namespace Corvane::Aldrix
