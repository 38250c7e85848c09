#pragma once

#include <string_view>

#include "presentation/dolls/DollDataHolder.h"
#include "units/ItemSlot.h"

namespace Corvane::Falvora {

inline namespace Effects {
class AircraftEngine;
class PlayerCameraViewMode;
}  // namespace Effects

inline namespace Units {

class AeroplaneComputerCommands;

class AircraftDollDataHolder : public DollDataHolder {
public:
    using Base = DollDataHolder;

    /// On which it stands in the hangar.
    SceneObject* LandingPoint() const { return _landingPoint.Get(); }
    Quaternion GetAircraftLandingRotation() const;
    /// The flames.
    const std::vector<Ref<AircraftEngine>>& Engines() const { return _engines; }
    /// Under the wheels.
    const std::vector<Ref<SceneObject>>& ShadowPoints() const { return _shadowPoints; }

    const std::vector<ItemSlot>& Slots() const { return _slots; }
    /// The first with that id, or none.
    const ItemSlot* GetSlot(std::string_view slotId) const;

    AudioSource* ChassisAudioSource() const { return _chassisAudioSource.Get(); }
    AudioSource* EngineAudioSource() const { return _engineAudioSource.Get(); }
    AudioSource* ForsageAudioSource() const { return _forsageAudioSource.Get(); }
    AudioSource* WindAudioSource() const { return _windAudioSource.Get(); }
    AudioSource* CollisionAudioSource() const { return DefaultAudioSource(); }
    /// What the cockpit says.
    const std::shared_ptr<AeroplaneComputerCommands>& ComputerCommandVoices() const { return _computerCommandVoices; }

    /// How the camera follows it.
    const std::shared_ptr<PlayerCameraViewMode>& CameraSettings() const { return _cameraSettings; }

    /// What wears the skin, and what it wears without one.
    const std::vector<Ref<MeshRenderer>>& BaseMeshRenderers() const { return _baseMeshRenderers; }
    const std::shared_ptr<Material>& DefaultMaterial() const { return _defaultMaterial; }

    static void Describe(Type<AircraftDollDataHolder>& type);

private:
    using Points = std::vector<Ref<SceneObject>>;

    Ref<SceneObject> _landingPoint;
    std::vector<Ref<AircraftEngine>> _engines;
    Points _shadowPoints;
    // for whoever works on the model
    Points _enginePoints, _engineVisualPoints, _cannonPoints, _slotPoints, _specialPoints;
    Points _ailerons, _elevators, _rudders, _trails, _wingPoints;
    Ref<SceneObject> _tailPoint, _glauertCone, _glauertWing;
    std::vector<ItemSlot> _slots;
    Ref<AudioSource> _chassisAudioSource, _engineAudioSource, _forsageAudioSource, _windAudioSource;
    std::shared_ptr<AeroplaneComputerCommands> _computerCommandVoices;
    std::shared_ptr<PlayerCameraViewMode> _cameraSettings;
    std::vector<Ref<MeshRenderer>> _baseMeshRenderers;
    std::shared_ptr<Material> _defaultMaterial;
};

}  // namespace Units
}  // namespace Corvane::Falvora
