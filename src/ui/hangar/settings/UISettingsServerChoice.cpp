/*
 * Lists the gateways as toggles and asks before it moves to another one. A press stores the pick
 * in _pickedGateway and opens the question; a yes prepares that gateway and reloads the
 * application, and a no puts the toggles back on the current one.
 */
#include "ui/hangar/settings/UISettingsServerChoice.h"

#include "core/contexts/LevelLoadingUtils.h"
#include "core/scene/SceneObjectUtils.h"
#include "engine/keeping/Localization.h"
#include "engine/ui/Toggle.h"

namespace Corvane::Falvora::UI {

void UISettingsServerChoice::Describe(Type<UISettingsServerChoice>& type) {
    type.Fields<&UISettingsServerChoice::_optionReference, &UISettingsServerChoice::_container>();
}

void UISettingsServerChoice::Init(Gateways& gateways, UIPopupsManager& popups) {
    _gateways = &gateways;
    _popups = &popups;
}

void UISettingsServerChoice::OnStart() {
    const std::vector<Gateway>& book = _gateways->Array();
    auto options = SceneObjectUtils::SetElementList(int(book.size()), _container.Get(), _optionReference.Get());
    for (size_t i = 0; i < book.size(); ++i) {
        Ref<UiServerOption> option = _options.emplace_back(options[i]);
        option->Setup(book[i], book[i] == _gateways->Current());
        // The handler holds its own copy of option, since it runs long after the loop. The toggle
        // that goes off is ignored, so one press asks once.
        option->GetToggle().OnValueChanged.Subscribe(this, [this, option](bool isOn) {
            if (isOn) HandleServerClick(*option);
        });
    }
}

void UISettingsServerChoice::HandleServerClick(const UiServerOption& option) {
    _pickedGateway = option.GetGateway();
    if (_pickedGateway == _gateways->Current()) return;
    _question = _popups->ShowPopup({.Header = Translate("ReloadGatewayPromptHeader"),
                                    .Text = Translate("ReloadGatewayPromptDescription"),
                                    .Type = UiPanel::PopupSelection,
                                    .OnAgree = {this, &UISettingsServerChoice::ChangeGateway},
                                    .OnCancellation = {this, &UISettingsServerChoice::RejectGateway}});
}

/// The back key closes the question without an answer, which means no.
void UISettingsServerChoice::OnFrame() {
    bool isAsking = _popups->IsActivePopup(_question.lock());
    // The exchange yields the state of the frame before, so this holds only in the first frame
    // after the question has closed. After a no it resets the toggles a second time, which changes
    // nothing.
    if (std::exchange(_wasAsking, isAsking) && !isAsking) RejectGateway();
}

void UISettingsServerChoice::ChangeGateway() {
    if (_pickedGateway == _gateways->Current()) return;
    SetEnabled(false);  // the services end before the scene does
    // Has to come before the reload, which starts the application anew.
    Gateways::PrepareNewGateway(_pickedGateway);
    LevelLoadingUtils::ReloadApplication();
}

void UISettingsServerChoice::RejectGateway() {
    // Silent, so the reset doesn't come back through the toggle handlers as a new pick.
    for (auto& option : _options) option->GetToggle().SetOnSilently(option->GetGateway() == _gateways->Current());
}

}  // namespace Corvane::Falvora::UI
