#pragma once

#include <limits>

#include "units/Unit.h"

namespace Corvane::Falvora::Units {

/// Shows on an aircraft's model what its engines do, and lets it roar past the camera.
class AircraftEnginesController : public UnitController {
public:
    using Base = UnitController;
    static constexpr float FlyByDistance = 200;  // m

    void OnFrame() override;

protected:
    void OnUnitInitialized(Units::Unit& unit) override;

private:
    void UpdateFlyBy();

    Ref<AircraftDollDataHolder> _model;
    float _lastDistance = std::numeric_limits<float>::infinity();  // to the camera
};

}  // namespace Corvane::Falvora::Units
