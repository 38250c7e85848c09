#include "ui/framework/loading/SceneLoaderSplashScreen.h"

#include <algorithm>

#include "data/DisplayTexts.h"
#include "engine/base/Random.h"
#include "engine/keeping/Localization.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace Corvane::Falvora::UI {

void SceneLoaderSplashScreen::Describe(Type<SceneLoaderSplashScreen>& type) {
    using Self = SceneLoaderSplashScreen;
    type.Fields<&Self::_splashScreenList, &Self::_splashScreenImage, &Self::_versionText, &Self::_currentServer,
                &Self::_playerId>();
}

void SceneLoaderSplashScreen::Init(Gateways& gateways, PlayerProfile& profile, CoreSettings& coreSettings,
                                   StaticServer& staticServer) {
    _gateways = &gateways;
    _player = &profile;
    _coreSettings = &coreSettings;
    _server = &staticServer;
    profile.OnUpdated.Subscribe(this, &SceneLoaderSplashScreen::UpdatePlayerId);
}

void SceneLoaderSplashScreen::OnStart() {
    SetSplashScreen();
    if (_versionText) {
        const std::string version = _coreSettings->Version + "." + _coreSettings->BuildId;
        _versionText->SetText(Translate("GameVersion") + " " + Utility::KeepLeftToRight(version));
    }
    UpdatePlayerId();
    UpdateServerName();
}

void SceneLoaderSplashScreen::OnFrame() {
    if (_waitForGatewayResolvement) UpdateServerName();
    const StaticGameConfig* config = _server->GameConfig();
    if (!config || config->Server.Holiday == _holidays) return;
    _holidays = config->Server.Holiday;
    SetSplashScreen();
}

void SceneLoaderSplashScreen::SetSplashScreen() {
    auto found = std::ranges::find(_splashScreenList, _holidays, &HolidaySplash::Holiday);
    if (found == _splashScreenList.end() || found->SplashScreens.Count() == 0) return;
    _splashScreenImage->SetSprite(found->SplashScreens.At(Random::Shared().Range(0, found->SplashScreens.Count())));
}

void SceneLoaderSplashScreen::UpdatePlayerId() {
    _playerId->SetText(_player->Initialized() ? "ID: " + std::to_string(_player->Id()) : "");
}

void SceneLoaderSplashScreen::UpdateServerName() {
    _waitForGatewayResolvement = !_gateways->IsGatewayInitialized();
    _currentServer->SetText(
        _waitForGatewayResolvement ? "" : Translate("Server") + ": " + Translate(_gateways->GatewayCode()));
}

}  // namespace Corvane::Falvora::UI
