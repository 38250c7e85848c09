#pragma once

#include "ui/framework/UiStateManager.h"

namespace Corvane::Falvora::UI {

/// The credits, experience and event points that a battle has brought. Each explains itself when it is pressed.
class BattleRewardCommonBlock : public Component {
public:
    static void Describe(Type<BattleRewardCommonBlock>& type);
    void Init(UiStateManager& stateManager) { _stateManager = &stateManager; }

    void Setup(int soft, int exp, int eventCurrency);

    void ShowHintExperience();
    void ShowHintSoft();
    void ShowEventPoints();
    /// The rewards are doubled in the menu, not here: the button stays hidden.
    void HandleDuplicateButton() {}

private:
    void ShowHint(const char* headerTerm, const char* textTerm, const Rect& anchor, HintPosition position);

    Ref<Text> _soft, _experience, _eventCurrency;
    Ref<SceneObject> _duplicateButton;
    Ref<Rect> _experienceRect, _softRect, _eventRect;
    UiStateManager* _stateManager = nullptr;
};

}  // namespace Corvane::Falvora::UI
