#include "ui/framework/loading/SceneLoaderProgress.h"

#include "engine/keeping/Localization.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"

namespace Corvane::Falvora::UI {

void SceneLoaderProgress::Describe(Type<SceneLoaderProgress>& type) {
    type.Fields<&SceneLoaderProgress::message, &SceneLoaderProgress::loadSlider>();
}

void SceneLoaderProgress::OnFrame() {
    if (!_sceneLoader) return;
    int percent = int(RoundHalfToEven(_sceneLoader->LoadingProgress() * 100));
    if (percent == _shownPercent) return;
    _shownPercent = percent;
    message->SetText(Translate("UILoading") + " <color=orange>" + std::to_string(percent) + "%</color>");
    loadSlider->SetValue(float(percent));
}

}  // namespace Corvane::Falvora::UI
