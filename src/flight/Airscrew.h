#pragma once

#include "core/Namespaces.h"

namespace Corvane::Aldrix {

class PhysicalAircraft;

/// A propeller that spins with the throttle.
class Airscrew : public Component {
public:
    void OnFrame() override;
    static void Describe(Type<Airscrew>& type);

private:
    Ref<PhysicalAircraft> _aircraft;
    float _rpsDelta = 50;  // rpm, each frame
    float _currentRpm = 0;
    float _minRpm = 800, _maxRpm = 2500;
};

}  // namespace Corvane::Aldrix
