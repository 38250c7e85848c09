#pragma once

#include "ui/framework/UiPanelBehaviour.h"
#include "ui/framework/popups/PopupData.h"

namespace Corvane::Falvora::UI {

/// Base of every panel that shows a request of the popup stack: a header, a text and up to two buttons.
class UIPopup : public UiPanelBehaviour {
public:
    using Base = UiPanelBehaviour;
    static void Describe(Type<UIPopup>& type);

    float GetAnimationDuration() const override;
    /// From the beginning, also while it still moves out: another question than before isn't known yet.
    void Show(bool animated) override;
    virtual void Setup(const std::shared_ptr<const PopupData>& data);
    virtual void Close();
    virtual void OnClickOkay();
    virtual void OnClickNo() { Close(); }

    Button* OkButton() const;
    /// What it shows, or showed last; none before the first.
    const std::shared_ptr<const PopupData>& Data() const { return _currentData; }

    void OnValidate() override;
    void OnCreate() override;

protected:
    /// An empty one takes no room.
    static void Write(const Ref<Text>& field, const std::string& text);

    Ref<Text> _headerText, _messageText, _leftButtonText, _rightButtonText;

private:
    void Leave(const Callback<>& answer);

    Ref<AudioSource> _audioSource;  // sounds whenever it is set up
    Ref<Button> _okButton, _cancelButton;
    std::string _leftButtonTerm, _rightButtonTerm;  // of the template
    std::shared_ptr<const PopupData> _currentData;
};

/// Tells something and has nothing to ask.
class UIPopupInfo : public UIPopup {
public:
    using Base = UIPopup;
};

}  // namespace Corvane::Falvora::UI
