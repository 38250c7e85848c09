/*
 * Creates the root context once per run and keeps it alive across scenes. OnCreate sets up the
 * application, registers all services and then makes its own object survive scene loads. Most
 * services are only registered and come into being on first request; a few are resolved at once
 * because they must listen from the start. Scene objects made on the way are recorded in _kept,
 * and OnDestroy removes them together with this one. OnStart applies the player's sound and
 * graphics settings once the mixer is in place.
 */
#include "game/contexts/MainContextInitiator.h"

#include "core/CoroutineRunner.h"
#include "core/SceneLoader.h"
#include "core/SkinManager.h"
#include "core/Updater.h"
#include "core/contexts/ContextNames.h"
#include "core/settings/GraphicSettings.h"
#include "data/ChestsApi.h"
#include "data/StartProfileFixer.h"
#include "data/TimeManager.h"
#include "data/rooms/RoomManager.h"
#include "data/shop/Billing.h"
#include "data/tables/MapsTable.h"
#include "data/tables/ShopOfferTable.h"
#include "engine/platform/DesktopPlatform.h"
#include "engine/scene/World.h"
#include "net/ServerReturnWatch.h"
#include "presentation/sound/SoundSettingType.h"
#include "services/adverts/AdvertisementService.h"
#include "services/analytics/AttributionAnalyticsPartner.h"
#include "services/analytics/EventAnalyticsPartner.h"
#include "services/analytics/SocialAnalyticsPartner.h"
#include "services/application/AbTestsService.h"
#include "services/application/ErrorReportService.h"
#include "services/application/PermissionManager.h"
#include "services/application/SessionMeter.h"
#include "services/favourites/FavoriteAircraftService.h"
#include "services/news/NotificationBoardService.h"
#include "services/quests/QuestService.h"
#include "services/rewards/RewardsHolder.h"
#include "services/roulette/RouletteService.h"
#include "services/shop/ItemShopManager.h"
#include "services/shop/LocalBilling.h"
#include "tutorial/NetworkPlayerData.h"
#include "tutorial/TutorialService.h"
#include "ui/framework/loading/ScreenFade.h"
#include "ui/framework/popups/UIPopupsManager.h"
#include "ui/framework/widgets/UIAnimationComponent.h"

namespace Corvane::Falvora {

void MainContextInitiator::Describe(Type<MainContextInitiator>& type) {
    using Self = MainContextInitiator;
    type.Fields<&Self::_screenFade, &Self::_sceneLoader, &Self::_coroutineRunner, &Self::_timeManager>();
    type.Fields<&Self::_settings, &Self::_staticData, &Self::_shopViewSettings, &Self::_gameModeViewSettings,
                &Self::_network, &Self::_partners, &Self::_audio>();
}

void MainContextInitiator::OnCreate() {
    // The first initiator and its context are still alive, so this newcomer removes itself before
    // it has built anything. Its _kept list is empty, so its OnDestroy leaves the objects of the
    // first one alone.
    if (GetWorld().rootContext) {  // "Initial" has come a second time
        Object().Destroy();
        return;
    }
    // Must come first, as it fills the SoundMixer that RegisterServices then offers to the
    // context.
    SetUpApplication();
    RegisterServices(BuildContext(ContextNames::MAIN));
    // The next scene load would otherwise destroy this object, and OnDestroy would take the kept
    // objects with it.
    Object().KeepOnSceneLoads();
}

void MainContextInitiator::SetUpApplication() {
    World::Need<IDevice>().SetLogConsole(false);
    Application& application = GetWorld().application;
    application.runsInBackground = true;
    application.targetFrameRate = 60;
    application.keepsScreenOn = true;
    // Assigns to the mixer that the world already holds instead of providing another, so
    // references to it stay valid. Whatever was set on it earlier is overwritten, which is why the
    // volumes wait for OnStart.
    World::Need<SoundMixer>() = SoundMixer(*_audio);
}

/// One line for each service of the whole run. A service is made when it is first asked for, whatever its line.
void MainContextInitiator::RegisterServices(Context& context) {
    World::Need<DesktopPlatform>().AddTo(context);
    // The Updater gets an object of its own, which Keep protects from scene loads and records for
    // OnDestroy.
    context.AddInstance(Keep(GetWorld().Create("Updater")).Add<Updater>());
    _settings = std::make_shared<BattleSettings>(*_settings);  // the game writes to it; the asset stays as authored
    // Comes after the copy, so whoever resolves BattleSettings gets the copy. TestFlight, for one,
    // writes its mode and online flag there before its battle is built.
    context.AddInstance(*_settings);
    context.AddInstance(*_staticData);
    context.AddInstance(*_shopViewSettings);
    context.AddInstance(*_gameModeViewSettings);
    context.AddInstance(*_network);
    context.AddInstance(*_partners);
    context.AddInstance(World::Need<SoundMixer>());
    context.Add<PermissionManager>();
    context.Add<SkinManager>();
    context.Add<Gateways>();
    context.Add<OrlantAccess>();
    context.Add<OrlantService>();
    context.Add<Credentials>();
    context.Add<VessikAccess>();
    context.Add<AuthorizationService>().Handles<InitializeEvent>();
    context.Add<ErrorReportService>();
    context.Add<ServerReturnWatch>();
    // Both helpers only add registrations. They must precede the resolving below, which may need
    // services from either of them.
    RegisterGameData(context);
    RegisterMetaGame(context);

    // Unlike services added by type, the objects from CreateKept are made right here, from their
    // templates. The services that they might ask for are registered by now.
    context.AddInstance(CreateKept<CoroutineRunner>(_coroutineRunner)).As<ICoroutineRunner>();
    // Sits on this very object, so it lasts for the whole run without going through Keep.
    Object().Add<SessionMeter>();
    context.AddInstance(CreateKept<ScreenFade>(_screenFade));
    context.AddInstance(CreateKept<SceneLoader>(_sceneLoader));
    context.AddInstance(CreateKept<TimeManager>(_timeManager));

    // These listen from the start.
    context.Resolve<RewardsHolder>();
    context.Resolve<ErrorReportService>();
    context.Resolve<ServerReturnWatch>();
    context.Resolve<AdvertisementService>();
    context.Resolve<LocalBilling>();
    context.Resolve<AbTestsService>();
    context.Resolve<NotificationBoardService>();
    context.Resolve<RouletteService>();

    auto& analytics = context.Resolve<AnalyticsService>();
    // Reported only now, when the context is filled and its early listeners exist.
    analytics.LoadingStep(AnalyticsLoadingStep::BASE_CONTEXT_INITIALIZED);
    analytics.ReportTechnicalParameters();
    // Last, as in the battle and menu contexts, so that the tutorial starts out with everything
    // else in place.
    context.Resolve<TutorialInstantiatorProvider>();
}

void MainContextInitiator::RegisterGameData(Context& context) {
    // Consumers ask for the interface. The battle context, for instance, reads the game config
    // through it when it decides about the UFO.
    context.Add<StaticServer>().As<IStaticDataAccessor>();
    context.Add<ItemKeyMapper>();
    context.Add<KitTable>();
    context.Add<AirDefenceTable>();
    context.Add<StructureTable>();
    context.Add<WeaponTable>();
    context.Add<MothershipTable>();
    context.Add<AircraftTable>();
    context.Add<CosmeticsTable>();
    context.Add<TrapTable>();
    context.Add<ChestsTable>();
    context.Add<ShopOfferTable>();
    context.Add<UpgradePointsTable>();
    context.Add<MapsTable>();
    context.Add<TablesManager>();
    context.Add<Billing>();
    // Billing is registered under its own type alone, so a request for IBilling leads to
    // LocalBilling.
    context.Add<LocalBilling>().As<IBilling>();

    // One registration answers to five interfaces besides its own type, so their users share one
    // server object and its state. An online battle adds a sixth role to it, as synchronizer of
    // battle events.
    context.Add<DynamicServer>()
        .As<IDynamicDataAccessor>()
        .As<IProfileManager>()
        .As<IRoomNetworkManager>()
        .As<ICommonNetworkManager>()
        .As<IShopAccessor>();
    context.Add<ChestsApi>();
    context.Add<PlayerProfile>().As<IChestOwner>();
    context.Add<RoomManager>();
    context.Add<StartProfileFixer>();
    context.Add<AbTestsService>();
}

void MainContextInitiator::RegisterMetaGame(Context& context) {
    context.Add<AnalyticsService>().Inject<&AnalyticsService::CreatePartners>();
    context.Add<RewardsHolder>();
    context.Add<AdvertisementService>().Inject<&AdvertisementService::CreatedDependencies>();
    context.Add<ItemShopManager>();
    context.Add<UiStateManagersContainer>();
    context.Add<UIAnimationComponentManager>();
    context.Add<UIPopupsManager>().As<IPopups>();
    context.Add<RouletteService>();
    context.Add<QuestService>();
    context.Add<NotificationBoardService>();
    context.Add<NetworkPlayerData>().As<ITutorialPlayerData>();
    context.Add<TutorialDependencyResolver>();
    // Triggers and progress are two views of the same service, so what one side triggers and the
    // other reads stays in one place.
    context.Add<TutorialService>().As<ITutorialTriggers>().As<ITutorialProgress>();
    context.Add<TutorialInstantiatorProvider>();
    context.Add<FavoriteAircraftService>();
}

void MainContextInitiator::OnStart() {
    // Goes through every sound type, so a newly added enum value is applied without a change here.
    // It has to follow SetUpApplication, whose fresh mixer would discard earlier volumes.
    for (SoundSettingType type : EnumValues<SoundSettingType>())
        SoundSettingTypeMethods::ApplySoundSettings(type, World::Need<SoundMixer>());
    GraphicSettings::ApplySetting(GraphicSettingsType::GraphicsLevel);
    GraphicSettings::ApplySetting(GraphicSettingsType::VerticalSync);
    GraphicSettings::ApplySetting(GraphicSettingsType::PostProcessing);
}

void MainContextInitiator::OnDestroy() {
    // Kept objects outlive their scenes, so nothing else in this class would remove them. The
    // check skips any that were destroyed in the meantime.
    for (auto& object : _kept)
        if (object) object->Destroy();
}

// Every object that is to survive scenes should pass through here: marking it without recording it
// would leave it behind when the root context goes. It returns its argument so that calls can be
// chained.
SceneObject& MainContextInitiator::Keep(SceneObject& object) {
    object.KeepOnSceneLoads();
    _kept.push_back(&object);
    return object;
}

template <class T>
T& MainContextInitiator::CreateKept(const std::shared_ptr<Template>& model) {
    // The template must carry a T. The whole object that holds the component is kept, not just the
    // component.
    T& component = GetWorld().Instantiate<T>(*model);
    Keep(component.Object());
    return component;
}

}  // namespace Corvane::Falvora
