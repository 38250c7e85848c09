#include "engine/anim/Animator.h"
#include "engine/graphics/Material.h"
#include "engine/graphics/MeshRenderer.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Template.h"
#include "engine/sound/AudioSource.h"
#include "presentation/camera/PlayerCameraViewMode.h"
#include "presentation/destruction/DestructionPoint.h"
#include "presentation/dolls/AircraftDollDataHolder.h"
#include "presentation/dolls/MothershipDollDataHolder.h"
#include "presentation/dolls/StructureDollDataHolder.h"
#include "presentation/effects/AircraftEngine.h"
#include "units/aircraft/AeroplaneComputerCommands.h"

namespace Corvane::Falvora::Units {

void DollDataHolder::Describe(Type<DollDataHolder>& type) {
    using Self = DollDataHolder;
    type.Fields<&Self::_collider, &Self::_animator, &Self::_chunk, &Self::_destructionPoints,
                &Self::_defaultAudioSource>();
    type.Fields<&Self::_explosionEffect, &Self::_skullExplosionEffect, &Self::_hitEffect, &Self::_damagedSmokeEffect>();
    type.Fields<&Self::_collisionSound, &Self::_flybySound>();
}

// ---- aircraft ----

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

// ---- structures and motherships ----

void StructureDollDataHolder::Describe(Type<StructureDollDataHolder>& type) {
    type.Fields<&StructureDollDataHolder::_turret, &StructureDollDataHolder::_barrel>();
}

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
