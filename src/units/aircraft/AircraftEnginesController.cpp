#include "units/aircraft/AircraftEnginesController.h"

#include "engine/base/Random.h"
#include "engine/graphics/Camera.h"
#include "presentation/camera/ICameraShakeController.h"
#include "presentation/camera/PlayerCamera.h"
#include "presentation/dolls/AircraftDollDataHolder.h"
#include "presentation/effects/AircraftEngine.h"

namespace Corvane::Falvora::Units {

void AircraftEnginesController::OnUnitInitialized(Units::Unit& unit) {
    _model = unit.AircraftDataHolder();
}

void AircraftEnginesController::OnFrame() {
    if (!_model) return;
    const FlightInputData& input = *Unit()->AircraftData()->FlightInput();
    for (const Ref<AircraftEngine>& engine : _model->Engines())
        if (engine) engine->SetPower(input.Throttle, input.AfterburnersOn ? 1.0f : 0.0f);
    UpdateFlyBy();
}

/// It is heard once it has passed the camera, not on its way there.
void AircraftEnginesController::UpdateFlyBy() {
    constexpr float ShakeIntensity = 25, ShakeTime = 1;
    const Camera* camera = Camera::Main();
    if (!camera || _model->FlybySound().empty() || Unit()->Data()->Status().isLocalPlayer) return;

    const float distance = Distance(Object().Position(), camera->Object().Position());
    const bool hasPassed = distance < FlyByDistance && _lastDistance < distance;
    _lastDistance = distance;
    // After the player's death the camera flies to his killer, which is no fly-by.
    const bool isMovedByItself = PlayerCamera::Instance && !PlayerCamera::Instance->IsWithPlayer();
    if (!hasPassed || isMovedByItself) return;
    if (!_model->PlayOnce(Random::Shared().Element(_model->FlybySound()), "Effects")) return;
    if (auto* shaker = camera->Object().Root().GetBelow<ICameraShakeController>())
        shaker->Shake(ShakeIntensity, ShakeTime, false);
}

}  // namespace Corvane::Falvora::Units
