#pragma once

#include "core/Namespaces.h"
#include "engine/base/Math.h"

namespace Corvane::Falvora::UI {

/// Covers the screen while the game changes what is on it. There is one for the whole run, on a picture that fills the
/// screen. It goes by real time; speeds are in covers a second.
class ScreenFade : public Component {
public:
    static void Describe(Type<ScreenFade>& type);

    void FadeIn(float speed);  // to black
    void FadeInInstant();
    void FadeOut(float speed);
    void FadeInOut(float speed);

    void OnCreate() override;
    void OnFrame() override { Step(); }

private:
    void Start(bool fadeIn, bool fadeOut, float speed, float alpha);
    void Step();
    void Draw();

    Color _splashColor{0, 0, 0, 1};
    Image* _blackSplashImage = nullptr;
    bool _fadeIn = false, _fadeOut = false;
    float _alpha = 0;
    float _fadeSpeed = 1;
};

}  // namespace Corvane::Falvora::UI
