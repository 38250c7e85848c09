#pragma once

#include "core/settings/CoreSettings.h"
#include "data/StaticServer.h"
#include "data/profile/PlayerProfile.h"
#include "net/Gateways.h"
#include "ui/framework/PictureList.h"

namespace Corvane::Falvora::UI {

/// The pictures of which one is shown on a holiday, or on days without.
struct HolidaySplash {
    static void Describe(Type<HolidaySplash>& type) {
        type.Fields<&HolidaySplash::Holiday, &HolidaySplash::SplashScreens>();
    }

    Holidays Holiday = Holidays::None;
    PictureList SplashScreens;
};

/// Behind a loading screen: a picture, the game's version, the player's id and the server's name.
class SceneLoaderSplashScreen : public Component {
public:
    static void Describe(Type<SceneLoaderSplashScreen>& type);
    void Init(Gateways& gateways, PlayerProfile& profile, CoreSettings& coreSettings, StaticServer& staticServer);

    void OnStart() override;
    void OnFrame() override;

private:
    void SetSplashScreen();
    void UpdatePlayerId();
    void UpdateServerName();

    std::vector<HolidaySplash> _splashScreenList;
    Ref<Image> _splashScreenImage;
    Ref<Text> _versionText, _currentServer, _playerId;
    PlayerProfile* _player = nullptr;
    Gateways* _gateways = nullptr;
    CoreSettings* _coreSettings = nullptr;
    StaticServer* _server = nullptr;
    bool _waitForGatewayResolvement = false;
    Holidays _holidays = Holidays::None;
};

}  // namespace Corvane::Falvora::UI
