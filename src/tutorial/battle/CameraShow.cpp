#include "tutorial/battle/CameraShow.h"

#include "core/scene/SceneUtility.h"
#include "engine/scene/Time.h"
#include "presentation/camera/PlayerCamera.h"

namespace Corvane::Falvora::Tutorial {

Routine UnpausedSeconds(float seconds) {
    for (; seconds > 0; seconds -= Utility::UnpausedDelta()) co_await NextFrame();
}

Routine CameraShow::Play(CameraShow show, Ref<Unit> player) {
    const Ref<SceneObject> hinge = &PlayerCamera::Instance->HingeTransform();
    const Pose start{hinge->Position(), hinge->Rotation()};
    const Quaternion look = LookRotation(show.at - show.from);
    Time::SetScale(FrozenTimeScale);
    PlayerCamera::Instance->IsCinematicCamera = true;
    for (float elapsed = 0; elapsed < show.seconds; elapsed += Utility::UnpausedDelta()) {
        const float t = std::min(elapsed / show.moveSeconds, 1.0f);
        hinge->SetPose(Lerp(start.position, show.from, t), Lerp(start.rotation, look, t));
        co_await NextFrame();
    }
    End(player.Get());
}

void CameraShow::End(Unit* player) {
    Time::SetScale(1);
    PlayerCamera* camera = PlayerCamera::Instance.Get();
    if (!camera || !std::exchange(camera->IsCinematicCamera, false)) return;
    if (player) camera->ForceUpdatePlayer(*player);
}

}  // namespace Corvane::Falvora::Tutorial
