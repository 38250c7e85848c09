#pragma once

#include "flight/PhysicalAircraft.h"

namespace Corvane::Falvora::Effects {

/// Vapour over the wings of an aircraft that pulls hard. Sits on the visual model, with its mesh.
class GloertAoaEffect : public Component {
public:
    static void Describe(Type<GloertAoaEffect>& type);

    PhysicalAircraft* Aircraft() const { return _aircraft.Get(); }
    void SetVisibility(bool visible);

    void OnValidate() override;
    void OnCreate() override;
    void OnFrame() override;

private:
    static float GetForce(const FlightParameters& flight);

    Ref<PhysicalAircraft> _aircraft;  // by default that of its model
    Ref<MeshRenderer> _renderer;      // by default its own
    float _force = 0;
    float _speed = 0;            // m/s
    float _currentUvyShift = 0;  // how far the vapour has streamed by
};

}  // namespace Corvane::Falvora::Effects
