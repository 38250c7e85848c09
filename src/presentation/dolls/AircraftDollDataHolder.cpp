#include "presentation/dolls/AircraftDollDataHolder.h"

#include "engine/graphics/Material.h"
#include "engine/graphics/MeshRenderer.h"
#include "engine/scene/Template.h"
#include "engine/sound/AudioSource.h"
#include "presentation/camera/PlayerCameraViewMode.h"
#include "presentation/effects/AircraftEngine.h"
#include "units/aircraft/AeroplaneComputerCommands.h"

namespace Corvane::Falvora::Units {

void AircraftDollDataHolder::Describe(Type<AircraftDollDataHolder>& type) {
    using Self = AircraftDollDataHolder;
    type.Fields<&Self::_landingPoint, &Self::_shadowPoints, &Self::_slots>();
    type.Fields<&Self::_enginePoints, &Self::_engineVisualPoints, &Self::_cannonPoints, &Self::_slotPoints,
                &Self::_specialPoints, &Self::_ailerons, &Self::_elevators, &Self::_rudders, &Self::_trails,
                &Self::_wingPoints, &Self::_tailPoint, &Self::_glauertCone, &Self::_glauertWing>();
    type.Fields<&Self::_chassisAudioSource, &Self::_engineAudioSource, &Self::_forsageAudioSource,
                &Self::_windAudioSource>();
    type.Fields<&Self::_baseMeshRenderers, &Self::_defaultMaterial, &Self::_engines, &Self::_computerCommandVoices,
                &Self::_cameraSettings>();
}

Quaternion AircraftDollDataHolder::GetAircraftLandingRotation() const {
    return _landingPoint->LocalRotation();
}

const ItemSlot* AircraftDollDataHolder::GetSlot(std::string_view slotId) const {
    for (const ItemSlot& slot : _slots)
        if (slot.SlotId() == slotId) return &slot;
    return nullptr;
}

}  // namespace Corvane::Falvora::Units
