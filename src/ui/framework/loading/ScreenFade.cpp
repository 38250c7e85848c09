#include "ui/framework/loading/ScreenFade.h"

#include <algorithm>

#include "engine/scene/Time.h"
#include "engine/ui/Image.h"

namespace Corvane::Falvora::UI {

void ScreenFade::Describe(Type<ScreenFade>& type) {
    type.Fields<&ScreenFade::_splashColor>();
}

void ScreenFade::OnCreate() {
    _blackSplashImage = Get<Image>();
    Draw();
}

void ScreenFade::FadeIn(float speed) {
    Start(true, false, speed, 0);
}

void ScreenFade::FadeInInstant() {
    Start(true, false, 1, 1);
}

void ScreenFade::FadeOut(float speed) {
    Start(false, true, speed, 1);
}

void ScreenFade::FadeInOut(float speed) {
    Start(true, true, speed, 0);
}

void ScreenFade::Start(bool fadeIn, bool fadeOut, float speed, float alpha) {
    _fadeIn = fadeIn;
    _fadeOut = fadeOut;
    _fadeSpeed = speed;
    _alpha = alpha;
    Step();
}

void ScreenFade::Step() {
    constexpr float NearlyThere = 0.01f;
    float change = _fadeSpeed * std::min(Time::UnscaledDelta(), Time::LongestFrame);
    if (_fadeIn) {
        _alpha = Clamp01(_alpha + change);
        if (_alpha >= 1 - NearlyThere) {
            _fadeIn = false;
            _alpha = 1;
        }
    } else if (_fadeOut) {
        _alpha = Clamp01(_alpha - change);
        if (_alpha <= NearlyThere) {
            _fadeOut = false;
            _alpha = 0;
        }
    } else {
        return;
    }
    Draw();
}

void ScreenFade::Draw() {
    // a fade that has just begun may have no cover yet, but needs its frames
    Object().SetActive(_alpha > 0 || _fadeIn || _fadeOut);
    // once the pilot can see his buttons, they work
    _blackSplashImage->isTouchable = _fadeIn || _alpha > 0.75f;
    if (_alpha > 0) _blackSplashImage->SetColor({_splashColor.r, _splashColor.g, _splashColor.b, _alpha});
}

}  // namespace Corvane::Falvora::UI
