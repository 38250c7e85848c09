#pragma once

#include <memory>
#include <vector>

#include "core/Namespaces.h"
#include "core/settings/CoreSettings.h"
#include "data/BattleSettings.h"
#include "engine/scene/Template.h"
#include "engine/sound/SoundMixer.h"
#include "net/NetworkSettings.h"
#include "services/PartnerSettings.h"
#include "ui/framework/GameModeViewSettings.h"
#include "ui/framework/ShopViewSettings.h"

namespace Corvane::Falvora {

/// Builds the root context "MAIN", in which every service of the whole run lives, and the few scene objects that
/// survive all scenes. It goes only with the game, or when the application starts anew, and takes with it what it made.
/// The world must provide the tools that it and static code need: DesktopPlatform, IDevice, SoundMixer, Preferences and
/// Localization.
class MainContextInitiator : public SceneInitiator {
public:
    using Base = SceneInitiator;
    static void Describe(Type<MainContextInitiator>& type);

    void OnCreate() override;
    void OnStart() override;
    void OnDestroy() override;

private:
    void SetUpApplication();
    void RegisterServices(Context& context);
    static void RegisterGameData(Context& context);
    static void RegisterMetaGame(Context& context);
    SceneObject& Keep(SceneObject& object);
    template <class T>
    T& CreateKept(const std::shared_ptr<Template>& model);

    std::shared_ptr<Template> _screenFade, _sceneLoader, _coroutineRunner, _timeManager;
    std::shared_ptr<BattleSettings> _settings;
    std::shared_ptr<CoreSettings> _staticData;
    std::shared_ptr<ShopViewSettings> _shopViewSettings;
    std::shared_ptr<GameModeViewSettings> _gameModeViewSettings;
    std::shared_ptr<NetworkSettings> _network;
    std::shared_ptr<PartnerSettings> _partners;
    std::shared_ptr<MixerLayout> _audio;
    std::vector<Ref<SceneObject>> _kept;
};

}  // namespace Corvane::Falvora
