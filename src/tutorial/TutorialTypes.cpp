#include "tutorial/TutorialTypes.h"

#include "engine/scene/Template.h"
#include "tutorial/ui/TutorialMask.h"
#include "tutorial/ui/TutorialMessagePanel.h"

namespace Corvane::Falvora {

void AddTutorialTypes() {
    KnownTypes::Add<TutorialMask, TutorialMaskImageController>();
    KnownTypes::Add<TutorialMessagePanel>();
}

}  // namespace Corvane::Falvora
