#pragma once

#include "ui/battle/screens/ScoresPanel.h"

namespace Corvane::Falvora::UI {

/// Lets the result's animation say that it is over.
class ScorePanelAnimatorHelper : public Component {
public:
    static void Describe(Type<ScorePanelAnimatorHelper>& type) {
        type.Fields<&ScorePanelAnimatorHelper::_scoresPanel>();
        type.Operations<&ScorePanelAnimatorHelper::OnAnimationEnded>();
    }

    void OnAnimationEnded() { _scoresPanel->ShowResults(); }

private:
    Ref<ScoresPanel> _scoresPanel;
};

}  // namespace Corvane::Falvora::UI
