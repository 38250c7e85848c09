#pragma once

#include "core/Namespaces.h"

namespace Corvane::Aldrix {

/// Shows how a nozzle swivels.
class EngineNozzleRotator {
public:
    /// It swivels about the up and the right axis of `axisTransform`, by so many degrees at most.
    EngineNozzleRotator(SceneObject& nozzle, const SceneObject& axisTransform, float xAngle, float yAngle);

    /// Each from -1 to 1.
    void SetValues(float x, float y);

private:
    Ref<SceneObject> _nozzle;
    Quaternion _xMax, _xMin, _yMax, _yMin, _neutral;
};

}  // namespace Corvane::Aldrix
