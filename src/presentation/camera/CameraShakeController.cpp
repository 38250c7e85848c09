#include "presentation/camera/CameraShakeController.h"

#include <algorithm>

#include "battle/weapons/WeaponController.h"
#include "engine/base/Random.h"
#include "engine/scene/Time.h"
#include "engine/scene/World.h"
#include "presentation/UsualFrames.h"
#include "presentation/effects/SupersonicGloert.h"

namespace Corvane::Falvora::Effects {

void CameraShakeController::Describe(Type<CameraShakeController>& type) {
    using Self = CameraShakeController;
    type.Fields<&Self::_stressReceiver, &Self::_afterburnersShakeCoefficient, &Self::_hingeTransform,
                &Self::_shakeInterval, &Self::_shakeMaximum, &Self::_shakePerShoot, &Self::_shakeDistance>();
}

void CameraShakeController::OnValidate() {
    if (!_stressReceiver) _stressReceiver = Get<StressReceiver>();
}

void CameraShakeController::OnUnitUpdated(Unit* unit, SupersonicGloert* supersonicEffect) {
    _unit = unit;
    _supersonicEffect = supersonicEffect;
}

void CameraShakeController::AddIntensity(float inUsualFrame) {
    _noiseIntensity = std::clamp(_noiseIntensity + inUsualFrame * UsualFrames(), 0.0f, _currentNoiseMaximum);
}

void CameraShakeController::UpdateShake() {
    if (!_unit || !_unit->AircraftData()) return;
    _currentNoiseMaximum = _shakeMaximum;
    const StatusData& status = _unit->Data()->Status();

    const auto* cannon = status.PrimaryWeapon() ? status.WeaponControllers.Find(status.PrimaryWeapon()) : nullptr;
    if (cannon && *cannon && (*cannon)->IsFiring()) {
        const Vector3 away = (*cannon)->Object().Position() - _hingeTransform->Position();
        if (Length(away) > _shakeDistance) return;
        AddIntensity(_shakePerShoot);
    }

    const auto& launcher = status.SecondaryWeapon();
    const auto* launched = launcher ? status.WeaponStatus.Find(launcher) : nullptr;
    if (!launched || launcher->ReloadPeriod() <= 0) return;
    const std::vector<float>& timers = (*launched)->ReloadTimers;
    // a place that has nothing to reload, or waits its turn, keeps the whole period: only a new one tells of a shot
    const std::ptrdiff_t fullTimers = std::ranges::count(timers, launcher->ReloadPeriod());
    if (launcher == _launcher && fullTimers > _fullTimers) Shake(_shakePerShoot, 0.2f, false);
    _launcher = launcher;
    _fullTimers = fullTimers;
}

void CameraShakeController::ApplyShakeIntensities() {
    constexpr float Rounding = 1e-6f;  // at many rates a cycle is over exactly with a frame
    const double now = GetWorld().time.now;
    const auto elapsed = float(now - _startTime);
    if (elapsed > _shakeInterval + Rounding) {
        Random& random = Random::Shared();
        const Vector3 direction{random.Range(-1.0f, 1.0f), random.Range(-1.0f, 1.0f), 0};
        _currentShakeDirection = Normalize(direction) * _noiseIntensity;
        _intensityCycle = 0;
        _noiseIntensity = 0;
        _startTime = now;
    } else {
        _intensityCycle = elapsed / _shakeInterval;
    }
    ShakeVector = _currentShakeDirection * _intensityCycle;

    constexpr float SupersonicShake = 30;
    const float supersonic = _supersonicEffect ? _supersonicEffect->Force() : 0;
    if (supersonic * SupersonicShake > 1) {
        Shake(supersonic * SupersonicShake, 0.2f, false);
        _currentNoiseMaximum += supersonic;
    }

    if (!_unit) return;
    const bool isBurning = _unit->AircraftData()->FlightInput()->AfterburnersOn;
    AddIntensity(isBurning ? 0.1f + _unit->Data()->Flight()->SpeedModulo * _afterburnersShakeCoefficient : 0);
}

void CameraShakeController::Shake(float intensity, float time, bool stress) {
    if (!_shakeRoute.IsRunning()) _shakeRoute = StartRoutine(ShakeFor(intensity, time));
    if (stress && _stressReceiver) _stressReceiver->InduceStress(intensity);
}

Routine CameraShakeController::ShakeFor(float intensity, float seconds) {
    const float start = Time::Now();
    while (Time::Now() - start < seconds) {
        AddIntensity(intensity);
        co_await NextFrame();
    }
}

}  // namespace Corvane::Falvora::Effects
