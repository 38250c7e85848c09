#include "units/targets/PointOfInterest.h"

namespace Corvane::Falvora::Units {

void PointOfInterest::Describe(Kite::Type<PointOfInterest>& type) {
    type.Fields<&PointOfInterest::_type>();
}

void PointOfInterest::Init(BattleViewSettings* viewSettings) {
    _viewSettings = viewSettings;
}

void PointOfInterest::SetType(TargetType value) {
    if (value < TargetType::Aircraft || value > TargetType::Structure)
        throw ArgumentOutOfRangeError("value", EnumToText(value));
    _type = value;
}

const UiTargetViewSet* PointOfInterest::ViewSet() const {
    if (!_viewSettings || _type == TargetType::Undefined) return nullptr;
    if (_type == TargetType::Aircraft) return &_viewSettings->AirTargetSettings;
    return _type == TargetType::Structure ? &_viewSettings->TurretTargetSettings : &_viewSettings->StaticTargetSettings;
}

}  // namespace Corvane::Falvora::Units
