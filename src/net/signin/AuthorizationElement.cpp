#include "net/signin/AuthorizationElement.h"

#include "core/UiPanel.h"
#include "core/contexts/LevelLoadingUtils.h"
#include "core/settings/PlayerPreferences.h"
#include "data/profile/ProfileUpdatedData.h"
#include "engine/base/Text.h"
#include "engine/keeping/Localization.h"
#include "engine/keeping/Preferences.h"
#include "engine/scene/World.h"
#include "net/signin/AuthenticationCache.h"

namespace Corvane::Falvora::Services {

void AuthorizationElement::Describe(Type<AuthorizationElement>& type) {
    using Self = AuthorizationElement;
    type.Fields<&Self::_authorizationPlatform, &Self::_serviceName>();
    type.Fields<&Self::_buttonText, &Self::_headerText, &Self::_descriptionText>();
    type.Fields<&Self::_hideWhenLinked, &Self::_linkedColor, &Self::_notLinkedColor>();
    type.Operations<&Self::ClickButton>();
}

void AuthorizationElement::Init(AuthorizationService& auth, IPopups* ui, DynamicServer& dynamicServer,
                                EventDispatcher& dispatcher) {
    _auth = &auth;
    _ui = ui;
    _dynamicServer = &dynamicServer;
    dispatcher.Subscribe(this, &AuthorizationElement::PlayerLinked);
    AfterInit();
}

void AuthorizationElement::AfterInit() {
    AuthMethod method = _auth->GetAuthMethod();
    if (method == AuthMethod::Guest || method == _authorizationPlatform) {
        UpdateStatus();
    } else {
        Object().SetActive(false);
    }
}

bool AuthorizationElement::IsSecurelyAuthorized() const {
    return _auth->IsAuthorized() && _auth->IsSecure();
}

bool AuthorizationElement::IsLinked() const {
    auto profile = _dynamicServer->CachedPlayer();
    return profile && profile->IsAuthorizedAt(_authorizationPlatform);
}

void AuthorizationElement::UpdateStatus() {
    if (!_auth) return;
    bool isSecure = IsSecurelyAuthorized();
    bool canLeave = IsLinked() && _auth->GetAuthMethod() == _authorizationPlatform && isSecure;
    _headerText->SetText(Translate(canLeave ? "LeaveAccountHeader" : "AuthorizeButton") + " " +
                         Translate(_serviceName));
    if (_hideWhenLinked) return Object().SetActive(!isSecure);

    _buttonText->SetText(ToUpper(Translate(canLeave ? "UIUnlinkAccount" : "ConnectAccount")));
    _descriptionText->SetText(
        FormatText(Translate(canLeave ? "AccountAlreadyExists" : "NoLinkedAccount"), Translate(_serviceName)));
    _descriptionText->SetColor(canLeave ? _linkedColor : _notLinkedColor);
}

void AuthorizationElement::ClickButton() {
    if (_authorizationPlatform != AuthMethod::GooglePlay) return;
    if (!_auth->IsAuthorized() || _auth->GetAuthMethod() != _authorizationPlatform)
        return _auth->AuthorizeAtLobby(_authorizationPlatform);
    if (!_ui) return SignOut();
    _ui->Show(UiPanel::PopupSelection, Translate("LeaveAccountHeader") + " " + Translate(_serviceName),
              Translate("LeaveGoogleAccountMessage"), {this, &AuthorizationElement::SignOut});
}

void AuthorizationElement::SignOut() {
    AuthenticationCache::Drop();
    _auth->Signout();
    World::Need<Preferences>().SetInt(PlayerPreferences::AUTHORIZATION_PLATFORM, int(AuthMethod::Guest));
    LevelLoadingUtils::ReloadApplication();
}

}  // namespace Corvane::Falvora::Services
