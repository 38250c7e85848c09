#pragma once

#include <string>
#include <vector>

#include "tutorial/ui/TutorialMaskData.h"

namespace Corvane::Falvora::UI {
class BuyButton;
class UiStateManager;
}  // namespace Corvane::Falvora::UI

/// How steps talk to the player: through the TutorialMessagePanel of the scene in which they run.
namespace Corvane::Falvora::Tutorial::TutorialUtils {

void ShowTutorialMessage(UiStateManager& stateManager, const std::string& localizationKey,
                         const std::vector<std::string>& formatArgs = {});
/// Points at the button with that id, if one is given; throws if it isn't there.
void ShowTutorialMessageWithLocker(UiStateManager& stateManager, const std::string& localizationKey,
                                   const std::string& buttonId, const TutorialMaskData& maskData,
                                   const std::vector<std::string>& formatArgs = {});
// Both do nothing if no message is shown, or its scene is gone.
void HideTutorialMessage();
void HideTutorialMarker();

// The menu's buttons by the ids of the script (see TutorialButtons.cpp). None for an unknown id, which is logged.
Rect* GetTargetButtonForTutorial(UiStateManager& uiStateManager, const std::string& buttonId);
BuyButton* GetOfferButtonForTutorial(UiStateManager& uiStateManager, const std::string& buttonId);

}  // namespace Corvane::Falvora::Tutorial::TutorialUtils
