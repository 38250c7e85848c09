#include "game/KnownGameTypes.h"

#include "core/CoroutineRunner.h"
#include "core/MenuPerformance.h"
#include "core/SceneLoader.h"
#include "core/TimeManager.h"
#include "core/contexts/BattleContextInitiator.h"
#include "core/contexts/MainContextInitiator.h"
#include "core/contexts/MenuContextInitiator.h"
#include "core/contexts/StartContextInitiator.h"
#include "core/scene/Optimizer.h"
#include "core/scene/PostProcessOptimizer.h"
#include "core/scene/SmallComponents.h"
#include "flight/AircraftControlModule.h"
#include "flight/AircraftLiftSurface.h"
#include "flight/AircraftStabilizer.h"
#include "flight/Airscrew.h"
#include "flight/FlapsControl.h"
#include "flight/WingSweepControl.h"
#include "net/TaurelSceneEntity.h"
#include "net/signin/AuthorizationElement.h"
#include "ui/framework/SceneLoaderProgress.h"
#include "ui/framework/ScreenFade.h"

namespace Corvane::Falvora {

void AddKnownGameTypes() {
    // core
    KnownTypes::Add<MainContextInitiator, StartContextInitiator, MenuContextInitiator, BattleContextInitiator>();
    KnownTypes::Add<CoroutineRunner, MenuPerformance, SceneLoader, TimeManager>();
    KnownTypes::Add<Optimizer, PostProcessOptimizer>();
    KnownTypes::Add<FPS60, RotationPerFrame, ToggleOnAndOff, SyncCameras, TestCompression, ReferencedFrom>();

    // flight
    KnownTypes::Add<PhysicalAircraft, AircraftControlModule, FlapsControl, WingSweepControl>();
    KnownTypes::Add<Engine, ImitationSurface, Airscrew, AircraftLiftSurface, AircraftStabilizer>();

    // battle
    KnownTypes::Add<TaurelSceneEntity>();

    // interface
    KnownTypes::Add<ScreenFade, SceneLoaderProgress, AuthorizationElement>();
}

}  // namespace Corvane::Falvora
