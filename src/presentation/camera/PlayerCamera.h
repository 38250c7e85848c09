#pragma once

#include <optional>

#include "battle/BattleUnitsHolder.h"
#include "core/InstanceOfWorld.h"
#include "presentation/camera/CameraShakeController.h"
#include "presentation/camera/PlayerCameraSettings.h"

namespace Corvane {

inline namespace Aldrix {
class PhysicalAircraft;
}

namespace Falvora {

inline namespace Units {
class HumanAircraftInputController;
class UnitInventory;
}  // namespace Units
inline namespace UI {
class ScreenFade;
}

inline namespace Effects {

/// The battle's camera. It follows the player's aircraft, swings out in turns, lets him look around, and flies over to
/// his killer when he dies. It also steers: what the stick means depends on where the camera looks, so in every frame
/// it tells the flight model where the pilot wants to go, drawn a little towards the enemy at whom he points.
///
/// The camera hangs below a hinge. The hinge has the place and the attitude, the camera adds where the pilot looks.
class PlayerCamera : public Component {
public:
    static constexpr float DEFAULT_FOV = 70;      // degrees
    static constexpr float CANNON_VIEW_FOV = 60;  // for both views of the secondary weapon
    static constexpr float SPECIAL_WEAPON_VIEW_FOV = 60;
    static constexpr int DEFAULT_VIEW_MODE = 0;
    static constexpr float AUTOAIM_MAX_ANGLE = 10;   // degrees off the nose, from where on an enemy is let go
    static constexpr float AUTOAIM_CATCH_ANGLE = 5;  // and where a new one is found
    static constexpr float SHAKE_VECTOR_MULTIPLIER = 3;

    /// That of the running battle, or none.
    static constexpr InstanceOfWorld<PlayerCamera> Instance{};
    /// Shakes that one, if there is one. `stress` also throws it about.
    static void Shake(float intensity, float time, bool stress);

    static void Describe(Type<PlayerCamera>& type);
    void Init(ScreenFade& screenFade, BattleUnitsHolder& unitsHolder);

    /// Follows the unit from behind at once, as after a spawn.
    void ForceUpdatePlayer(Unit& unit) { OnPlayerUpdated(_unit.Get(), unit); }
    /// In the place of the enemy at whom the pilot points.
    void SetAutoaimOverride(const Vector3& direction) { _autoaimOverride = direction; }
    void RemoveAutoaimOverride() { _autoaimOverride.reset(); }
    /// On: the stick says where to go and the horizon stays level. Off: it moves the control surfaces.
    void SetAutoHorizon(bool value) { _arcadeView = value; }
    void DropTrackedEnemy() { _trackedEnemy = nullptr; }

    /// Throws ArgumentOutOfRangeError if there is no such mode.
    void ChangeViewMode(int mode);
    void ToggleViewMode();
    const PlayerCameraViewMode* GetCurrentViewMode() const { return currentViewMode.get(); }
    /// How many there are, if it is none of them.
    int GetCurrentViewModeIndex() const;

    bool IsWithPlayer() const { return bool(_unit); }  // false while he is dead
    SceneObject& HingeTransform() const;
    /// None without a camera beside this.
    Camera* PlaneCamera() const;
    /// Where the view mode wants it, seen from the aircraft.
    const Vector3& CameraPosition() const;
    /// Of the player's aircraft, or none.
    UnitInventory* Inventory() const;
    ICameraShakeController* ShakeController() const { return _shakeController.Get(); }

    /// Somebody else moves the hinge, and nobody steers.
    bool IsCinematicCamera = false;

    Event<const PlayerCameraViewMode&> OnViewModeChangeEvent;

    void OnCreate() override;
    void OnStart() override;
    void OnFrame() override;

private:
    void OnPlayerUpdated(Unit* previous, Unit& current);
    void OnUnitDestroyed(Unit& unit);
    PhysicalAircraft* FindAircraft() const;

    // where it is
    void UpdateFov(const StatusData& status);
    bool ShowsWeapon(const StatusData& status) const;
    void UpdatePositionRotation(bool reset);
    Vector3 CalculateCameraPosition(const SceneObject& ship, bool reset);
    Quaternion CalculateStabilizationRotation(const SceneObject& aircraft, const Vector3& currentForward) const;
    void UpdateLookaround();

    // where the pilot wants to go
    void UpdateArcadeDirector(PhysicalAircraft& aircraft);
    void UpdateProDirector(PhysicalAircraft& aircraft);
    bool IsSteeredByPlayer() const;
    Vector3 GetEnemyAutoaimDirection(const Vector3& direction);
    Unit* GetEnemyToTrack(const Vector3& direction) const;

    // after his death
    void OnDie(Unit& unit);
    void ResetCameraShifts();
    Routine LookAtKiller();

    // authored
    Ref<CameraShakeController> _shakeController;
    std::shared_ptr<PlayerCameraViewMode> defaultViewMode;
    float hudDynamicValues = 0.003f;  // how much of the shaking moves the camera
    Ref<SceneObject> _cameraHinge;

    ScreenFade* _screenFade = nullptr;
    BattleUnitsHolder* _unitsHolder = nullptr;
    Ref<PlayerCameraSettings> _currentCameraSettings;
    mutable Ref<Camera> _currentCamera;
    std::shared_ptr<PlayerCameraViewMode> currentViewMode;
    Ref<Unit> _unit, _killerUnit, _trackedEnemy;
    bool _arcadeView = false;
    std::optional<Vector3> _autoaimOverride;

    float _currentFovRef = 0;
    Vector3 _currentRelativeCameraPosition{0}, _currentRelativeCameraPositionRef{0};  // from the aircraft
    float _turnCameraShiftAngle = 0, _turnCameraShiftAngleRef = 0;                    // degrees
    float _lastInputTime = 0;
};

}  // namespace Effects
}  // namespace Falvora
}  // namespace Corvane
