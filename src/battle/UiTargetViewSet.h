#pragma once

#include "core/Namespaces.h"
#include "engine/ui/Sprite.h"

namespace Corvane::Falvora::UI {

/// How the display frames one kind of target.
class UiTargetViewSet {
public:
    static void Describe(Type<UiTargetViewSet>& type);

    SpriteRef mDefaultIcon, mAllyIcon;          // of an aircraft at which no weapon aims
    SpriteRef mObstacleIcon, mAllyObstacleIco;  // something is in the way
    SpriteRef mLockingIcon, cannonLockIcon;

    /// A missile locks on, or has locked.
    const SpriteRef& Square() const { return _square; }
    const SpriteRef& Circle() const { return _circle; }

    bool ShowName = true, ShowDistance = true, ShowOffScreen = true;

private:
    SpriteRef _square, _circle;
};

}  // namespace Corvane::Falvora::UI
