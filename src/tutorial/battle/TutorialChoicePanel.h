#pragma once

#include <optional>

#include "core/settings/ControlSettings.h"
#include "engine/scene/Promise.h"
#include "ui/framework/UiPanelBehaviour.h"

namespace Corvane::Falvora::Tutorial {

/// Asks a new player how he wants to fly, and keeps the answer among his control settings.
class TutorialChoicePanel : public UiPanelBehaviour {
public:
    using Base = UiPanelBehaviour;

    static void Describe(Type<TutorialChoicePanel>& type) { type.Operations<&TutorialChoicePanel::ClosePanel>(); }

    /// Resolved by his answer. An earlier one that still waits never is.
    virtual Promise SelectControls() { return _tutorialStepPromise.emplace(); }
    /// Without an answer.
    void ClosePanel();

protected:
    void Answer(ControlSettingType setting, float value);

private:
    std::optional<Promise> _tutorialStepPromise;
};

}  // namespace Corvane::Falvora::Tutorial
