#pragma once

#include "core/Namespaces.h"
#include "engine/graphics/Graphics.h"
#include "engine/ui/GraphOverlay.h"

namespace Corvane::Aldrix::Test {

/// Turns a bare body by a force at an arm against the resistance of the air, and draws what comes of it.
class TestPhysics : public VisibleComponent {
public:
    using Base = VisibleComponent;

    void OnCreate() override;
    void OnStep() override;
    void Show(Frame& frame) override;
    static void Describe(Type<TestPhysics>& type);

private:
    void ApplyViscosityResistance();
    Vector3 ForcePoint() const;

    Vector3 _intertialMoment{1};
    Vector3 _rotationalViscosityResistance{0};
    float _aip = 0;                // authored only
    float _arm = 0, _upShift = 0;  // of the force, to the right and up
    float _force = 0;              // N, forward
    bool _stopRotation = false, _stopForce = false;

    Ref<RigidBody> _rigidbody;
    Vector3 _previousAngularVelocity{0};
    Vector3 _viscosityPoint{0}, _viscosityForce{0};
    Ref<GraphOverlay> _graphs;
};

}  // namespace Corvane::Aldrix::Test
