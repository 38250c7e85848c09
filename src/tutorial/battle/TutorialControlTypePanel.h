#pragma once

#include "tutorial/battle/TutorialChoicePanel.h"

namespace Corvane::Falvora::Tutorial {

/// Assisted flight, or direct control?
class TutorialControlTypePanel : public TutorialChoicePanel {
public:
    using Base = TutorialChoicePanel;

    static void Describe(Type<TutorialControlTypePanel>& type) {
        type.Operations<&TutorialControlTypePanel::SelectArcade, &TutorialControlTypePanel::SelectProfessional>();
    }

    void SelectArcade() { Answer(ControlSettingType::ControlType, 0); }
    void SelectProfessional() { Answer(ControlSettingType::ControlType, 1); }
};

}  // namespace Corvane::Falvora::Tutorial
