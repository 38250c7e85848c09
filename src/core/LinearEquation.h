#pragma once

#include "core/Namespaces.h"
#include "engine/base/Errors.h"

namespace Corvane::Falvora::Utilities {

/// A straight line through two points.
class LinearEquation {
public:
    /// 0 everywhere.
    LinearEquation() = default;
    LinearEquation(float x1, float y1, float x2, float y2) {
        if (x1 == x2) throw InvalidOperationError("x1 and x2 can not be same");
        _incline = (y2 - y1) / (x2 - x1);
        _shift = (y1 * x2 - x1 * y2) / (x2 - x1);
    }

    float Evaluate(float value) const { return _shift + _incline * value; }
    /// Where the line has this height; 0 if it is level.
    float EvaluateReverted(float result) const { return _incline == 0 ? 0 : (result - _shift) / _incline; }

private:
    float _incline = 0, _shift = 0;
};

}  // namespace Corvane::Falvora::Utilities
