#pragma once

#include "engine/graphics/Graphics.h"
#include "flight/PhysicalAircraft.h"

namespace Corvane::Aldrix {

/// Shows whoever tunes an aircraft where its forces act: wings, tail, control surfaces and engines as lines. Sits
/// beside the flight model.
class AircraftSketch : public VisibleComponent {
public:
    using Base = VisibleComponent;

    void OnCreate() override { _aircraft = Get<PhysicalAircraft>(); }
    void Show(Frame& frame) override;

private:
    Ref<PhysicalAircraft> _aircraft;
};

}  // namespace Corvane::Aldrix
