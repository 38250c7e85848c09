#pragma once

#include "flight/PhysicalAircraft.h"
#include "presentation/effects/VapourRandom.h"

namespace Corvane::Falvora::Effects {

/// The cone of vapour around an aircraft that is just as fast as sound. Sits on the visual model, with its mesh.
class SupersonicGloert : public Component {
public:
    static void Describe(Type<SupersonicGloert>& type);

    /// 1 at the speed of sound, 0 from a twentieth below and above it.
    float Force() const { return _force; }
    PhysicalAircraft* Aircraft() const { return _aircraft.Get(); }
    void SetVisibility(bool visible);

    void OnValidate() override;
    void OnCreate() override;
    void OnFrame() override;

private:
    float _maxDensity = 0.15f;
    float _outerRadiusShift = 0.5f, _outerRadiusBase = 2.2f;
    float _innerRadiusShift = 0.5f, _innerRadiusBase = 1.5f;
    Ref<PhysicalAircraft> _aircraft;  // by default that of its model
    Ref<MeshRenderer> _renderer;      // by default its own
    float _force = 0;
    VapourRandom _random;
};

}  // namespace Corvane::Falvora::Effects
