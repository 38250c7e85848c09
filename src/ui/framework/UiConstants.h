#pragma once

#include "core/Namespaces.h"
#include "engine/ui/Sprite.h"

namespace Corvane::Falvora::UI {

/// Times and colours that all screens share, authored in "UIConstants". Speeds of the fader are in covers a second.
class UiConstants {
public:
    static constexpr const char* RESOURCES_PATH = "UIConstants";
    static void Describe(Type<UiConstants>& type);

    static float FadeSpeed() { return Instance()._fadeSpeed; }
    static float FadeSpeedFast() { return Instance()._fadeSpeedFast; }
    static float FadeDurationFast() { return Instance()._fadeDurationFast; }
    static float AnimationDuration() { return Instance()._animationDuration; }
    static float AnimationDurationFast() { return Instance()._animationDurationFast; }  // of popups
    static Color RedColor() { return Instance()._redColor; }                            // enemies
    static Color BlueColor() { return Instance()._blueColor; }                          // friends
    static Color GreenColor() { return Instance()._greenColor; }
    static const SpriteRef& FriendlyHealthSprite() { return Instance()._friendlyHealthSprite; }
    static const SpriteRef& EnemyHealthSprite() { return Instance()._enemyHealthSprite; }

private:
    static const UiConstants& Instance();

    float _fadeSpeed = 2;
    float _fadeSpeedFast = 5;
    float _fadeDurationFast = 0.2f;
    float _animationDuration = 0.25f;
    float _animationDurationFast = 0.15f;
    Color _blueColor, _redColor, _greenColor;
    SpriteRef _enemyHealthSprite, _friendlyHealthSprite;

    inline static std::shared_ptr<UiConstants> _instanceCache;
};

}  // namespace Corvane::Falvora::UI
