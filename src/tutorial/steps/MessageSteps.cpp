#include "tutorial/steps/MessageSteps.h"

#include <ranges>

#include "tutorial/TutorialFactory.h"
#include "ui/framework/UiStateManager.h"

namespace Corvane::Falvora::Tutorial {

void AddMessageSteps(TutorialStepTable& table) {
    using Type = TutorialStepType;
    using Keys = TutorialFactory;
    table.Add<ShowTutorialMessageStep>(Type::ShowTutorialMessage, [](auto& step, const StepParameters& with) {
        step.Setup(with.Text(Keys::TUTORIAL_MESSAGE_KEY));
    });
    table.Add<ShowButtonWithMessageStep>(Type::ShowButtonWithMessage, [](auto& step, const StepParameters& with) {
        TutorialMaskData mask{.SpriteName = with.OptionalText(Keys::TUTORIAL_MASK_SPRITE),
                              .SizeDelta = with.OptionalVector(Keys::TUTORIAL_ADDITIONAL_MASK_SIZE_KEY),
                              .PositionDelta = with.OptionalVector(Keys::TUTORIAL_MASK_POSITION_OFFSET),
                              .LockerActive = with.OptionalBool(Keys::TUTORIAL_ENABLE_LOCKER, true)};
        step.Setup(with.Text(Keys::TUTORIAL_MESSAGE_KEY), with.OptionalText(Keys::TUTORIAL_BUTTON_ID_KEY), mask,
                   with.OptionalText(Keys::TUTORIAL_FORMAT_ARGUMENT));
    });
    table.Add<HideTutorialMessageStep>(Type::HideTutorialMessage);
    table.Add<HideTutorialMarkerStep>(Type::HideTutorialMarker);
}

void ShowTutorialMessageStep::Act() {
    TutorialUtils::ShowTutorialMessage(_uiStateManager, _messageKey);
}

void ShowButtonWithMessageStep::Setup(std::string messageKey, std::string buttonId, TutorialMaskData maskData,
                                      std::string formatArgument) {
    _messageKey = std::move(messageKey);
    _buttonId = std::move(buttonId);
    _maskData = std::move(maskData);
    _formatArgument = std::move(formatArgument);
}

void ShowButtonWithMessageStep::Act() {
    std::vector<std::string> arguments;
    for (auto part : std::views::split(_formatArgument, ',')) arguments.emplace_back(part.begin(), part.end());
    TutorialUtils::ShowTutorialMessageWithLocker(_uiStateManager, _messageKey, _buttonId, _maskData, arguments);
}

void HideTutorialMessageStep::Act() {
    TutorialUtils::HideTutorialMessage();
}

void HideTutorialMarkerStep::Act() {
    TutorialUtils::HideTutorialMarker();
}

}  // namespace Corvane::Falvora::Tutorial
