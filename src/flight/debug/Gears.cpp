#include "flight/debug/Gears.h"

#include "engine/physics/Collider.h"

namespace Corvane::Aldrix::Test {

void Gears::Describe(Type<Gears>& type) {
    type.Fields<&Gears::_leftGear, &Gears::_rightGear, &Gears::_leftGearCollider, &Gears::_rightGearCollider,
                &Gears::_automaticRetractAltitude, &Gears::_leftExtendedRotation, &Gears::_rightExtendedRotation,
                &Gears::_retractionSpeedPerSecond, &Gears::_extensionSpeedPerSecond>();
}

void Gears::OnStep() {
    if (_gearStatus == GearStatus::Extended && Object().Position().y > _automaticRetractAltitude) {
        _gearStatus = GearStatus::Retracting;
        _extensionValue = 1;
    }
    if (_gearStatus != GearStatus::Retracting) return;

    _extensionValue = std::max(_extensionValue - _retractionSpeedPerSecond, 0.0f);
    const float retracted = 1 - _extensionValue;
    _leftGear->SetLocalRotation(Slerp(FromEulerDegrees(_leftExtendedRotation), NoRotation, retracted));
    _rightGear->SetLocalRotation(Slerp(FromEulerDegrees(_rightExtendedRotation), NoRotation, retracted));
    if (_extensionValue > 0) return;
    _gearStatus = GearStatus::Retracted;
    for (const Ref<Collider>& collider : {_leftGearCollider, _rightGearCollider})
        if (collider) collider->SetEnabled(false);
}

}  // namespace Corvane::Aldrix::Test
