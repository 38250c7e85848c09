/*
 * Assembles everything that a battle scene needs and starts it. OnCreate makes the context and
 * registers the general services, the parts of the map, one driver for the battle mode and either
 * online or offline entities. Only then does it resolve the services that must listen from the
 * start, since resolving is what brings a service into being. The interface and the tutorial come
 * after them. The mode and the online flag come from BattleSettings, which must be final before
 * OnCreate runs.
 */
#include "game/contexts/BattleContextInitiator.h"

#include "battle/BattleViewSettings.h"
#include "battle/EnemyVisibilityService.h"
#include "battle/MapCenter.h"
#include "battle/OfflineEntitiesCreator.h"
#include "battle/TargetsManager.h"
#include "battle/UnitsCreationListener.h"
#include "battle/analytics/BattleAnalyticsCenter.h"
#include "battle/analytics/BattlePerformanceMetrics.h"
#include "battle/areas/AreasOfEffectHolder.h"
#include "battle/bots/BotManager.h"
#include "battle/entities/OnlineEntitiesCreator.h"
#include "battle/events/BattleEventsCenter.h"
#include "battle/modes/DeathmatchBattle.h"
#include "battle/modes/MothershipBattle.h"
#include "battle/modes/PathFlightBattle.h"
#include "battle/modes/TeamDeathmatchBattle.h"
#include "battle/modes/UfoService.h"
#include "battle/modes/WeaponTesting.h"
#include "battle/projectiles/ProjectileAggregator.h"
#include "battle/projectiles/RocketTrapsManager.h"
#include "battle/spawning/PresetInstantiator.h"
#include "battle/spawning/SpawnManager.h"
#include "core/PerformanceMetrics.h"
#include "core/contexts/ContextNames.h"
#include "data/DynamicServer.h"
#include "data/StaticGameConfig.h"
#include "data/rooms/DynamicServerStub.h"
#include "data/tables/AircraftTable.h"
#include "engine/scene/World.h"
#include "net/TaurelService.h"
#include "presentation/camera/ObserverManager.h"
#include "presentation/camera/PlayerCamera.h"
#include "presentation/destruction/ExplosionsPool.h"
#include "presentation/sound/VoiceController.h"
#include "presentation/weather/WeatherSystem.h"
#include "tutorial/TutorialDependencyResolver.h"
#include "units/motherships/MothershipManager.h"

namespace Corvane::Falvora {

// Each driver is also registered as BattleLifecycleManager. That lets OnCreate resolve and
// initialise it without knowing which mode was chosen.
template <class Driver>
static void AddDriver(Context& context) {
    context.Add<Driver>().template As<BattleLifecycleManager>();
}

// Exactly one driver is registered per battle. BeginnerTdm shares the driver of TeamDeathMatch,
// and a mode without a case throws, which ends OnCreate before any service has been started.
static void RegisterDriver(Context& context, VessikRoomType mode) {
    switch (mode) {
        case VessikRoomType::DeathMatch:
            return AddDriver<DeathmatchBattle>(context);
        case VessikRoomType::TeamDeathMatch:
        case VessikRoomType::BeginnerTdm:
            return AddDriver<TeamDeathmatchBattle>(context);
        case VessikRoomType::Mothership:
            return AddDriver<MothershipBattle>(context);
        case VessikRoomType::PathFlight:
            return AddDriver<PathFlightBattle>(context);
        case VessikRoomType::WeaponTesting:
            return AddDriver<WeaponTesting>(context);
        default:
            throw ArgumentError("Unexpected Battle Mode: " + EnumToText(mode));
    }
}

static void RegisterOnline(Context& context) {
    context.Add<OnlineEntitiesCreator>().As<IEntitiesCreator>();
    // The DynamicServer is already registered in the root context; here it also becomes the
    // synchronizer of battle events. Offline, a stub made for this context takes that role.
    context.AddInstance<IBattleEventsSyncronizer>(context.Resolve<DynamicServer>());
}

static void RegisterOffline(Context& context) {
    context.Add<OfflineEntitiesCreator>().As<IEntitiesCreator>();
    context.Add<DynamicServerStub>().As<IBattleEventsSyncronizer>();
}

// The config may be null, and then there is no UFO. At NewYear, TeamDeathMatch gives true, but
// BeginnerTdm gives false although both share a driver.
static bool HasUfo(VessikRoomType mode, const StaticGameConfig* config) {
    return (mode == VessikRoomType::DeathMatch || mode == VessikRoomType::TeamDeathMatch) && config &&
           config->Server.Holiday == Holidays::NewYear;
}

void BattleContextInitiator::Describe(Type<BattleContextInitiator>& type) {
    using Self = BattleContextInitiator;
    // Apart from _pathFlight, which has a fallback in RegisterMap, these members are not assigned
    // anywhere in this class. A field left out of the lists would stay empty.
    type.Fields<&Self::_spawnManager, &Self::_mapCenter, &Self::_observerManager>();
    type.Fields<&Self::_mothershipManager, &Self::_pathFlight>();
    type.Fields<&Self::_cameraManager, &Self::_postProcessManager, &Self::_voiceController>();
    type.Fields<&Self::_weatherSystem, &Self::_battleViewSettings>();
}

/// Whatever has slowed or paused the battle, the next scene runs at its own speed.
void BattleContextInitiator::OnDestroy() {
    Time::SetScale(1);
    Base::OnDestroy();
}

void BattleContextInitiator::OnCreate() {
    Context& context = CreateContext(ContextNames::BATTLE);
    const BattleSettings& settings = context.Resolve<BattleSettings>();
    // These four steps register and do not resolve, so a service that is built further down can
    // find the others whatever their order here.
    RegisterServices(context);
    RegisterMap(context);
    RegisterDriver(context, settings.Mode);
    settings.Online ? RegisterOnline(context) : RegisterOffline(context);

    // These listen from the start, in this order.
    context.Resolve<IEntitiesCreator>();
    context.Resolve<BotManager>();
    context.Resolve<RocketTrapsManager>();
    context.Resolve<UnitsCreationListener>();
    context.Resolve<BattleEventsCenter>();
    // The base class resolves to the driver that RegisterDriver picked. It is initialised only
    // after the listeners above exist, so they can hear what it sets off.
    CallWithServices(context, context.Resolve<BattleLifecycleManager>(), &BattleLifecycleManager::InitBattleManager);
    CallWithServices(context, context.Resolve<BattleAnalyticsCenter>(), &BattleAnalyticsCenter::SetPeroformanceMetrics);
    // The service is registered only when it applies, and resolved at once so that it is present
    // from the start of the battle.
    if (HasUfo(settings.Mode, context.Resolve<IStaticDataAccessor>().GameConfig())) {
        context.Add<UfoService>();
        context.Resolve<UfoService>();
    }

    // The interface follows the services because its components are injected as it is
    // instantiated.
    CreateInterface();
    context.Resolve<BattleTutorialInstantiatorProvider>();  // last: it tells the tutorial that all of this stands
}

// Adds types without making any of them. OnCreate resolves those that must listen early; the rest
// wait until something asks for them.
void BattleContextInitiator::RegisterServices(Context& context) {
    context.Add<DollsManager>();
    context.Add<TargetsManager>();
    context.Add<BattleEventsCenter>();
    context.Add<BotManager>().As<IBotDifficulty>();
    context.Add<BattleAnalyticsCenter>();
    context.Add<BattlePerformanceMetrics>();
    context.Add<PresetInstantiator>();
    context.Add<TaurelService>();
    context.Add<BattleUnitsHolder>();
    context.Add<UnitsCreationListener>();
    context.Add<EnemyVisibilityService>();
    context.Add<ProjectileAggregator>();
    context.Add<RocketTrapsManager>();
    context.Add<AreasOfEffectHolder>();
    context.Add<ExplosionsPool>();
    context.Add<BattleTutorialInstantiatorProvider>();
}

void BattleContextInitiator::RegisterMap(Context& context) {
    // A part that the map lacks is skipped, not replaced, so resolving it later finds no instance
    // from here. The check also keeps an empty reference from being dereferenced.
    if (_spawnManager) context.AddInstance(*_spawnManager);
    if (_mapCenter) context.AddInstance(*_mapCenter);
    if (_battleViewSettings) context.AddInstance(*_battleViewSettings);
    if (_postProcessManager) context.AddInstance(*_postProcessManager);
    if (_observerManager) context.AddInstance(*_observerManager);
    if (_cameraManager) context.AddInstance(*_cameraManager);
    if (_voiceController) context.AddInstance(*_voiceController);
    if (_weatherSystem) context.AddInstance(*_weatherSystem);
    if (_mothershipManager) context.AddInstance(*_mothershipManager);
    // Routes are the exception: a map without them gets a stub object, so a PathFlightManager can
    // be resolved in every battle, whatever its mode.
    if (!_pathFlight) _pathFlight = &GetWorld().Create("PathFlightStub").Add<PathFlightManager>();
    context.AddInstance(*_pathFlight);
}

}  // namespace Corvane::Falvora
