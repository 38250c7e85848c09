#include "ui/menu/InitializingPanel.h"

#include <algorithm>

#include "data/DynamicServer.h"
#include "engine/keeping/Localization.h"
#include "engine/ui/Text.h"

namespace Corvane::Falvora::UI {

std::string MainMenuLoadingStateMethods::GetLocalize(MainMenuLoadingState state) {
    std::string name = EnumToText(state);
    const std::string* text = Localization::Current().Find("Loading" + name);
    return text && !text->empty() ? *text : name;
}

void InitializingPanel::Describe(Type<InitializingPanel>& type) {
    type.Fields<&InitializingPanel::_text>();
}

void InitializingPanel::Init(AnalyticsService& analytics, Falvora::SceneLoader& sceneLoader,
                             DynamicServer& dynamicServer, StaticServer& staticServer, PlayerProfile& profile,
                             ShopOfferTable& shopOffers, ChestsTable& chests, CosmeticsTable& cosmetics,
                             AircraftTable& aircrafts, WeaponTable& weapons, AirDefenceTable& airDefence,
                             StructureTable& structures, TrapTable& traps, KitTable& kits, MothershipTable& motherships,
                             UpgradePointsTable& upgradePoints, ScreenFade& screenFade, TimeManager& timeManager,
                             PermissionManager& permissions, StartProfileFixer& profileFixer,
                             ITutorialTriggers& tutorialService) {
    _analytics = &analytics;
    _sceneLoader = &sceneLoader;
    _screenFade = &screenFade;
    _timeManager = &timeManager;
    _tutorialService = &tutorialService;

    // Each needs those before it.
    for (Initializable* service : std::initializer_list<Initializable*>{
             &permissions, &staticServer, &aircrafts, &weapons, &structures, &airDefence, &motherships, &cosmetics,
             &traps, &kits, &chests, &shopOffers, &upgradePoints})
        AddInitializer(*service, MainMenuLoadingState::PlanesTable);
    for (Initializable* service : std::initializer_list<Initializable*>{&dynamicServer, &profile, &profileFixer})
        AddInitializer(*service, MainMenuLoadingState::Profile);
}

void InitializingPanel::AddInitializer(Initializable& service, MainMenuLoadingState stage) {
    auto isSame = [&](auto& entry) { return entry.first == &service; };
    if (std::ranges::any_of(_initializers, isSame)) throw ArgumentError("The service is in the table already");
    _initializers.emplace_back(&service, stage);
}

Routine InitializingPanel::InitializeServices() {
    for (size_t i = 0; i < _initializers.size(); ++i) {
        Initializable& service = *_initializers[i].first;
        _loadingState = _initializers[i].second;
        _text->SetText(MainMenuLoadingStateMethods::GetLocalize(_loadingState));
        if (!service.Initialized()) service.Initialize();
        while (!service.Initialized()) co_await NextFrame();
    }
    StartGame();
}

}  // namespace Corvane::Falvora::UI
