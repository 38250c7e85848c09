#include "flight/EngineData.h"

namespace Corvane::Aldrix {

void EngineData::Describe(Type<EngineData>& type) {
    type.Fields<&EngineData::_afterburnerForce, &EngineData::_maxForce, &EngineData::_minimalForce,
                &EngineData::_twinEngine, &EngineData::_xAngle, &EngineData::_yAngle, &EngineData::_optimalAltitude,
                &EngineData::_performanceFalloff>();
}

float EngineData::EvaluateEngineForce(float altitude) const {
    const float above = altitude - _optimalAltitude;
    if (above <= 0) return 1;
    if (above >= _performanceFalloff) return 0;
    return 0.5f + 0.5f * std::cos(above * Pi / _performanceFalloff);
}

}  // namespace Corvane::Aldrix
