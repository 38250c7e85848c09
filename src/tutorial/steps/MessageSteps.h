#pragma once

#include <string>

#include "tutorial/ITutorialStep.h"
#include "tutorial/TutorialUtils.h"

/// Steps that tell the player something, in any scene. None waits for him; a message stays until another comes or the
/// sequence ends.
namespace Corvane::Falvora::Tutorial {

class TutorialStepTable;

void AddMessageSteps(TutorialStepTable& table);

class ShowTutorialMessageStep : public InstantStep<> {
public:
    explicit ShowTutorialMessageStep(UiStateManager& uiStateManager) : _uiStateManager(uiStateManager) {}
    void Setup(std::string messageKey) { _messageKey = std::move(messageKey); }
    void Act() override;
    void Dispose() override { TutorialUtils::HideTutorialMessage(); }

private:
    UiStateManager& _uiStateManager;
    std::string _messageKey;
};

/// Fails if the button isn't there.
class ShowButtonWithMessageStep : public InstantStep<> {
public:
    explicit ShowButtonWithMessageStep(UiStateManager& uiStateManager) : _uiStateManager(uiStateManager) {}
    /// `formatArgument` lists the message's items, with commas between them.
    void Setup(std::string messageKey, std::string buttonId, TutorialMaskData maskData, std::string formatArgument);
    void Act() override;
    void Dispose() override { TutorialUtils::HideTutorialMessage(); }

private:
    UiStateManager& _uiStateManager;
    std::string _messageKey, _buttonId, _formatArgument;
    TutorialMaskData _maskData;
};

class HideTutorialMessageStep : public InstantStep<> {
public:
    void Act() override;
};

class HideTutorialMarkerStep : public InstantStep<> {
public:
    void Act() override;
};

}  // namespace Corvane::Falvora::Tutorial
