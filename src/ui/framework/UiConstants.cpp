#include "ui/framework/UiConstants.h"

#include "engine/scene/World.h"

namespace Corvane::Falvora::UI {

void UiConstants::Describe(Type<UiConstants>& type) {
    using Self = UiConstants;
    type.Fields<&Self::_fadeSpeed, &Self::_fadeSpeedFast, &Self::_fadeDurationFast, &Self::_animationDuration,
                &Self::_animationDurationFast>();
    type.Fields<&Self::_blueColor, &Self::_redColor, &Self::_greenColor, &Self::_enemyHealthSprite,
                &Self::_friendlyHealthSprite>();
}

const UiConstants& UiConstants::Instance() {
    if (!_instanceCache) _instanceCache = World::Current().GetAssets().Load<UiConstants>(RESOURCES_PATH);
    if (!_instanceCache) _instanceCache = std::make_shared<UiConstants>();  // the log tells why
    return *_instanceCache;
}

}  // namespace Corvane::Falvora::UI
