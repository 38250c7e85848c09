#include "flight/EngineNozzleRotator.h"

#include "flight/AirMathf.h"

namespace Corvane::Aldrix {

EngineNozzleRotator::EngineNozzleRotator(SceneObject& nozzle, const SceneObject& axisTransform, float xAngle,
                                         float yAngle)
    : _nozzle(&nozzle), _neutral(nozzle.LocalRotation()) {
    const Quaternion toNozzle = Inverse(nozzle.Rotation()) * axisTransform.Rotation();
    const Vector3 xAxis = toNozzle * Axis::Up, yAxis = toNozzle * Axis::Right;
    _yMax = _neutral * FromAxisDegrees(yAxis, -yAngle);
    _yMin = _neutral * FromAxisDegrees(yAxis, yAngle);
    _xMax = _neutral * FromAxisDegrees(xAxis, -xAngle);
    _xMin = _neutral * FromAxisDegrees(xAxis, xAngle);
}

void EngineNozzleRotator::SetValues(float x, float y) {
    if (!_nozzle) return;
    x = AirMathf::ClampAroundOne(x);
    y = AirMathf::ClampAroundOne(y);
    const Quaternion sideways = AirMathf::QuaternionSlerp3(_xMin, _neutral, _xMax, x);
    const Quaternion upwards = AirMathf::QuaternionSlerp3(_yMin, _neutral, _yMax, y);
    _nozzle->SetLocalRotation(Slerp(sideways, upwards, 0.5f - 0.5f * std::fabs(x) + 0.5f * std::fabs(y)));
}

}  // namespace Corvane::Aldrix
