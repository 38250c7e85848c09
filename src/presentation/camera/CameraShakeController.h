#pragma once

#include "presentation/camera/ICameraShakeController.h"
#include "presentation/camera/StressReceiver.h"
#include "units/Unit.h"

namespace Corvane::Falvora::Effects {

class SupersonicGloert;

/// How the battle camera trembles: with the afterburner, at the speed of sound, from the own weapons and from whatever
/// asks for it. In short cycles an offset grows in one direction and jumps to the next, the larger the more has come
/// together since. The camera calls it in every frame and adds the offset to its place.
class CameraShakeController : public Component, public ICameraShakeController {
public:
    static void Describe(Type<CameraShakeController>& type);

    void OnUnitUpdated(Unit* unit, SupersonicGloert* supersonicEffect);
    /// In every frame, first this ...
    void UpdateShake();
    /// ... then this, as long as the aircraft flies.
    void ApplyShakeIntensities();
    /// A request while another one lasts only adds its stress.
    void Shake(float intensity, float time, bool stress) override;

    Vector3 ShakeVector{0};

    void OnValidate() override;

private:
    void AddIntensity(float inUsualFrame);
    Routine ShakeFor(float intensity, float seconds);

    Ref<StressReceiver> _stressReceiver;
    float _afterburnersShakeCoefficient = 0;  // for each m/s
    Ref<SceneObject> _hingeTransform;
    float _shakeInterval = 0.05f;
    float _shakeMaximum = 1.5f;
    float _shakePerShoot = 0.3f;
    StatusData::WeaponRef _launcher;  // that was chosen in the last frame ...
    std::ptrdiff_t _fullTimers = 0;   // ... and its timers
    float _shakeDistance = 100;       // the own cannon isn't felt from further away

    Ref<Unit> _unit;
    Ref<SupersonicGloert> _supersonicEffect;
    RoutineHandle _shakeRoute;
    Vector3 _currentShakeDirection{0};
    double _startTime = 0;         // of this cycle
    float _intensityCycle = 0;     // how far it is, 0 to 1
    float _noiseIntensity = 0.2f;  // gathered for the next one
    float _currentNoiseMaximum = 0;
};

}  // namespace Corvane::Falvora::Effects
