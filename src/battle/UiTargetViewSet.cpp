#include "battle/UiTargetViewSet.h"

namespace Corvane::Falvora::UI {

void UiTargetViewSet::Describe(Type<UiTargetViewSet>& type) {
    using Self = UiTargetViewSet;
    type.Fields<&Self::mDefaultIcon, &Self::mAllyIcon, &Self::mObstacleIcon, &Self::mAllyObstacleIco,
                &Self::mLockingIcon, &Self::cannonLockIcon, &Self::_square, &Self::_circle>();
    type.Fields<&Self::ShowName, &Self::ShowDistance, &Self::ShowOffScreen>();
}

}  // namespace Corvane::Falvora::UI
