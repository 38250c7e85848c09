#pragma once

#include <string>

#include "engine/ui/Text.h"
#include "net/signin/AuthorizationService.h"

namespace Corvane::Falvora::Services {

/// On a panel of the menu: whether the player's profile is linked with an account, and the button that links it or
/// signs out of it.
class AuthorizationElement : public Component {
public:
    static void Describe(Type<AuthorizationElement>& type);
    void Init(AuthorizationService& auth, IPopups* ui, DynamicServer& dynamicServer, EventDispatcher& dispatcher);

    void ClickButton();
    /// The current account, unlike a guest, brings the player's profile to any device.
    bool IsSecurelyAuthorized() const;
    /// The server knows the profile by this element's account.
    bool IsLinked() const;

    void OnEnable() override { UpdateStatus(); }

private:
    void AfterInit();
    void UpdateStatus();
    void PlayerLinked(const ProfileLinkedEvent&) { UpdateStatus(); }
    void SignOut();

    AuthMethod _authorizationPlatform = AuthMethod::GooglePlay;
    std::string _serviceName;
    Ref<Text> _buttonText, _headerText, _descriptionText;
    bool _hideWhenLinked = false;  // shows itself only to those who could lose their profile
    Color _linkedColor, _notLinkedColor;

    AuthorizationService* _auth = nullptr;
    IPopups* _ui = nullptr;
    DynamicServer* _dynamicServer = nullptr;
};

}  // namespace Corvane::Falvora::Services
