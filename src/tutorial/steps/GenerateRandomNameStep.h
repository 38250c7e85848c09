#pragma once

#include "tutorial/steps/MenuSteps.h"

namespace Corvane::Falvora::UI {
class ProfilePanel;
}

namespace Corvane::Falvora::Tutorial {

/// Until the sequence ends, the profile suggests a name when the player begins to edit his own, and takes his choice
/// without asking again.
class GenerateRandomNameStep : public PanelStep {
public:
    static constexpr const char* RESOURCES_PATH = "Tutorial/TutorialNames";

    using PanelStep::PanelStep;
    Promise ExecuteStep() override;
    void Dispose() override;

private:
    Ref<ProfilePanel> _profilePanel;
};

}  // namespace Corvane::Falvora::Tutorial
