#include "tutorial/ui/TutorialMask.h"

#include "engine/scene/Template.h"

namespace Corvane::Falvora::Tutorial {

void TutorialMaskImageController::Describe(Type<TutorialMaskImageController>& type) {
    type.Fields<&TutorialMaskImageController::_container>();
}

void TutorialMaskImageController::OnLateFrame() {
    Rect& own = Rect::Of(Object());
    Vector2 shift{0};
    for (const Rect* above = own.ParentRect(); above && above != _container.Get(); above = above->ParentRect())
        shift += above->AnchoredPosition();
    own.SetSize(_container->Size());
    own.SetAnchoredPosition(-shift);
}

}  // namespace Corvane::Falvora::Tutorial
