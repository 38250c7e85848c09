#include "tutorial/TutorialTypes.h"

#include "engine/scene/Template.h"
#include "presentation/camera/PlayerCamera.h"
#include "tutorial/battle/TutorialControlMethodPanel.h"
#include "tutorial/battle/TutorialControlTypePanel.h"
#include "tutorial/battle/UITutorial.h"
#include "tutorial/map/TutorialArrowSystem.h"
#include "tutorial/map/TutorialHelper.h"
#include "tutorial/map/TutorialPathBorder.h"
#include "tutorial/ui/TutorialMask.h"
#include "tutorial/ui/TutorialMessagePanel.h"
#include "tutorial/ui/TutorialRewardsPanel.h"

namespace Corvane::Falvora {

void AddTutorialTypes() {
    KnownTypes::Add<TutorialControlMethodPanel, TutorialControlTypePanel>();
    KnownTypes::Add<UITutorial, DialogBox>();
    KnownTypes::Add<TutorialArrowSystem, TutorialArrow>();
    KnownTypes::Add<TutorialHelper, TutorialPathBorder>();
    KnownTypes::Add<TutorialMask, TutorialMaskImageController>();
    KnownTypes::Add<TutorialMessagePanel>();
    KnownTypes::Add<TutorialRewardsPanel>();
}

}  // namespace Corvane::Falvora
