#include "presentation/camera/PlayerCameraSettings.h"

#include "core/settings/GraphicSettings.h"
#include "engine/graphics/Camera.h"

namespace Corvane::Falvora::Effects {

void PlayerCameraSettings::Describe(Type<PlayerCameraSettings>& type) {
    type.Fields<&PlayerCameraSettings::_postProcess, &PlayerCameraSettings::mCameraViewModes>();
}

void PlayerCameraSettings::OnValidate() {
    if (!_postProcess) _postProcess = Get<PostProcess>();
}

void PlayerCameraSettings::Init(PostProcessManager& postManager) {
    if (!_postProcess) return;
    constexpr int High = int(GraphicsLevelType::High);
    _postProcess->settings = postManager.Settings();
    _postProcess->SetEnabled(GraphicSettings::GetSettingValue(GraphicSettingsType::GraphicsLevel) == High);
}

}  // namespace Corvane::Falvora::Effects
