#include "presentation/dolls/MothershipDollDataHolder.h"

#include "engine/scene/Template.h"
#include "presentation/effects/AircraftEngine.h"

namespace Corvane::Falvora::Units {

void MothershipDollDataHolder::Describe(Type<MothershipDollDataHolder>& type) {
    using Self = MothershipDollDataHolder;
    type.Fields<&Self::_slots, &Self::_restorePoint, &Self::_restoreAreaPrefab, &Self::_aircraftEngines>();
}

void MothershipDollDataHolder::OnValidate() {
    if (!_aircraftEngines.empty()) return;
    for (AircraftEngine* engine : Object().GetAllBelow<AircraftEngine>(true)) _aircraftEngines.push_back(engine);
}

void MothershipDollDataHolder::OnEnable() {
    for (const Ref<AircraftEngine>& engine : _aircraftEngines)
        if (engine) engine->SetPower(1, 1);
}

}  // namespace Corvane::Falvora::Units
