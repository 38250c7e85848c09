#pragma once

#include <utility>
#include <vector>

#include "core/ITutorialTriggers.h"
#include "core/SceneLoader.h"
#include "data/StartProfileFixer.h"
#include "data/StaticServer.h"
#include "data/TimeManager.h"
#include "data/tables/ShopOfferTable.h"
#include "data/tables/TablesManager.h"
#include "services/analytics/AnalyticsService.h"
#include "services/application/PermissionManager.h"
#include "ui/framework/UiPanelBehaviour.h"
#include "ui/framework/loading/ScreenFade.h"

namespace Corvane::Falvora::UI {

/// What a scene waits for while it comes up.
enum class MainMenuLoadingState { Done = 0, PlanesTable = 1, Profile = 2, StartInitialization = 4, BattleServices = 5 };

namespace MainMenuLoadingStateMethods {
/// As the player reads it.
std::string GetLocalize(MainMenuLoadingState state);
}  // namespace MainMenuLoadingStateMethods

/// Brings up the services that must be ready before play, one after the other, and tells the player which it waits for.
/// Each scene derives its own panel, which says what follows.
class InitializingPanel : public UiPanelBehaviour {
public:
    using Base = UiPanelBehaviour;
    static void Describe(Type<InitializingPanel>& type);
    void Init(AnalyticsService& analytics, Falvora::SceneLoader& sceneLoader, DynamicServer& dynamicServer,
              StaticServer& staticServer, PlayerProfile& profile, ShopOfferTable& shopOffers, ChestsTable& chests,
              CosmeticsTable& cosmetics, AircraftTable& aircrafts, WeaponTable& weapons, AirDefenceTable& airDefence,
              StructureTable& structures, TrapTable& traps, KitTable& kits, MothershipTable& motherships,
              UpgradePointsTable& upgradePoints, ScreenFade& screenFade, TimeManager& timeManager,
              PermissionManager& permissions, StartProfileFixer& profileFixer, ITutorialTriggers& tutorialService);

    MainMenuLoadingState LoadingState() const { return _loadingState; }

    /// Derived panels add further services before they call it.
    void OnStart() override { StartRoutine(InitializeServices()); }
    /// All are ready.
    virtual void StartGame() {}

protected:
    /// Behind those that are there. A service that is there already is refused with ArgumentError.
    void AddInitializer(Initializable& service, MainMenuLoadingState stage);

    AnalyticsService* _analytics = nullptr;
    Falvora::SceneLoader* _sceneLoader = nullptr;
    ScreenFade* _screenFade = nullptr;
    TimeManager* _timeManager = nullptr;
    ITutorialTriggers* _tutorialService = nullptr;

private:
    Routine InitializeServices();

    Ref<Text> _text;
    MainMenuLoadingState _loadingState = MainMenuLoadingState::Done;
    std::vector<std::pair<Initializable*, MainMenuLoadingState>> _initializers;
};

}  // namespace Corvane::Falvora::UI
