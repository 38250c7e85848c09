#pragma once

#include "core/SceneLoader.h"

namespace Corvane::Falvora::UI {

/// Tells on the loading overlay how far the next scene is.
class SceneLoaderProgress : public Component {
public:
    static void Describe(Type<SceneLoaderProgress>& type);
    void Init(SceneLoader* sceneLoader) { _sceneLoader = sceneLoader; }

    void OnFrame() override;

private:
    Ref<Text> message;
    Ref<Slider> loadSlider;  // 0 to 100
    SceneLoader* _sceneLoader = nullptr;
    int _shownPercent = -1;
};

}  // namespace Corvane::Falvora::UI
