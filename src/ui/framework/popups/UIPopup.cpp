#include "ui/framework/popups/UIPopup.h"

#include "engine/base/Text.h"
#include "engine/sound/AudioSource.h"
#include "engine/ui/Control.h"
#include "engine/ui/Text.h"
#include "ui/framework/UiConstants.h"
#include "ui/framework/UiStateManager.h"

namespace Corvane::Falvora::UI {

void UIPopup::Describe(Type<UIPopup>& type) {
    type.Fields<&UIPopup::_headerText, &UIPopup::_messageText, &UIPopup::_leftButtonText, &UIPopup::_rightButtonText,
                &UIPopup::_audioSource, &UIPopup::_okButton, &UIPopup::_cancelButton>();
    type.Operations<&UIPopup::Close, &UIPopup::OnClickOkay, &UIPopup::OnClickNo>();
}

void UIPopup::OnValidate() {
    if (!_audioSource) _audioSource = Get<AudioSource>();
}

void UIPopup::OnCreate() {
    Base::OnCreate();
    if (_leftButtonText) _leftButtonTerm = _leftButtonText->Term();
    if (_rightButtonText) _rightButtonTerm = _rightButtonText->Term();
}

float UIPopup::GetAnimationDuration() const {
    return UiConstants::AnimationDurationFast();
}

void UIPopup::Show(bool animated) {
    Object().SetActive(false);
    Base::Show(animated);
}

Button* UIPopup::OkButton() const {
    return _okButton.Get();
}

static void SetCaption(const Ref<Text>& caption, const std::string& text, const std::string& ownTerm) {
    if (!caption) return;
    if (text.empty()) {
        caption->SetTerm(ownTerm);
    } else {
        caption->SetText(text);
    }
}

void UIPopup::Write(const Ref<Text>& field, const std::string& text) {
    if (!field) return;
    field->SetText(text);
    field->Object().SetActive(!text.empty());
}

void UIPopup::Setup(const std::shared_ptr<const PopupData>& data) {
    Write(_headerText, ToUpper(data->Header));
    Write(_messageText, data->Text);
    if (_audioSource) _audioSource->Play();
    SetCaption(_leftButtonText, data->LeftButtonText, _leftButtonTerm);
    SetCaption(_rightButtonText, data->RightButtonText, _rightButtonTerm);
    _currentData = data;
}

void UIPopup::Close() {
    Leave(_currentData ? _currentData->OnCancellation : nullptr);
}

void UIPopup::OnClickOkay() {
    Leave(_currentData ? _currentData->OnAgree : nullptr);
}

void UIPopup::Leave(const Callback<>& answer) {
    if (!Shown()) return;          // it moves out: the question is withdrawn
    if (answer) answer.Guarded();  // whatever happens in it, the popup closes
    _stateManager->HideAdditionalPanel(Id, false);
}

}  // namespace Corvane::Falvora::UI
