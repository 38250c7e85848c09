#pragma once

#include "core/Namespaces.h"

namespace Corvane::Aldrix::Test {

/// The gear of an aircraft in a test scene, which stands on it and takes it in once it has taken off.
class Gears : public Component {
public:
    enum class GearStatus { Retracted, Retracting, Extended, Extending };

    GearStatus Status() const { return _gearStatus; }

    void OnStep() override;
    static void Describe(Type<Gears>& type);

private:
    Ref<SceneObject> _leftGear, _rightGear;
    Ref<Collider> _leftGearCollider, _rightGearCollider;
    float _automaticRetractAltitude = 0;
    GearStatus _gearStatus = GearStatus::Extended;
    Vector3 _leftExtendedRotation{0, 0, 270}, _rightExtendedRotation{0, 0, 90};  // degrees
    float _extensionValue = 1;
    float _retractionSpeedPerSecond = 0.02f, _extensionSpeedPerSecond = 0.02f;  // in one physics step
};

}  // namespace Corvane::Aldrix::Test
