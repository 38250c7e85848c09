#include "game/contexts/BattleContextInitiator.h"

#include "battle/BattleViewSettings.h"
#include "battle/EnemyVisibilityService.h"
#include "battle/MapCenter.h"
#include "battle/OfflineEntitiesCreator.h"
#include "battle/TargetsManager.h"
#include "battle/UnitsCreationListener.h"
#include "battle/projectiles/ProjectileAggregator.h"
#include "battle/spawning/SpawnManager.h"
#include "core/contexts/ContextNames.h"
#include "data/rooms/DynamicServerStub.h"
#include "net/TaurelService.h"
#include "presentation/camera/PlayerCamera.h"
#include "presentation/sound/VoiceController.h"
#include "tutorial/TutorialDependencyResolver.h"

namespace Corvane::Falvora {

void BattleContextInitiator::Describe(Type<BattleContextInitiator>& type) {
    using Self = BattleContextInitiator;
    type.Fields<&Self::_spawnManager, &Self::_mapCenter, &Self::_voiceController, &Self::_cameraManager,
                &Self::_postProcessManager, &Self::_battleViewSettings>();
}

void BattleContextInitiator::OnCreate() {
    Context& context = CreateContext(ContextNames::BATTLE);
    RegisterServices(context);
    if (context.Has<IEntitiesCreator>()) context.Resolve<UnitsCreationListener>();
    CreateInterface();
    context.Resolve<BattleTutorialInstantiatorProvider>();  // last: it tells the tutorial that all of this stands
}

void BattleContextInitiator::RegisterServices(Context& context) {
    context.Add<DollsManager>();
    context.Add<TargetsManager>();
    context.Add<TaurelService>();
    context.Add<BattleUnitsHolder>();
    context.Add<UnitsCreationListener>();
    context.Add<EnemyVisibilityService>();
    context.Add<ProjectileAggregator>();
    if (_spawnManager) context.AddInstance(*_spawnManager);
    if (_mapCenter) context.AddInstance(*_mapCenter);
    if (_battleViewSettings) context.AddInstance(*_battleViewSettings);
    if (_postProcessManager) context.AddInstance(*_postProcessManager);
    if (_cameraManager) context.AddInstance(*_cameraManager);
    if (_voiceController) context.AddInstance(*_voiceController);

    if (context.Resolve<BattleSettings>().Online) {
        context.AddInstance<IBattleEventsSyncronizer>(context.Resolve<DynamicServer>());
    } else {
        context.Add<OfflineEntitiesCreator>().As<IEntitiesCreator>();
        context.Add<DynamicServerStub>().As<IBattleEventsSyncronizer>();
    }
    context.Add<BattleTutorialInstantiatorProvider>();
}

}  // namespace Corvane::Falvora
