#include "game/KnownGameTypes.h"

#include "battle/MapCenter.h"
#include "battle/projectiles/Projectile.h"
#include "battle/spawning/SpawnManager.h"
#include "battle/weapons/WeaponEquipBase.h"
#include "core/CoroutineRunner.h"
#include "core/MenuPerformance.h"
#include "core/SceneLoader.h"
#include "core/TimeManager.h"
#include "core/contexts/BattleContextInitiator.h"
#include "core/contexts/MainContextInitiator.h"
#include "core/contexts/MenuContextInitiator.h"
#include "core/contexts/StartContextInitiator.h"
#include "core/scene/GameLayers.h"
#include "core/scene/Optimizer.h"
#include "core/scene/PostProcessOptimizer.h"
#include "core/scene/SmallComponents.h"
#include "flight/AircraftControlModule.h"
#include "flight/AircraftLiftSurface.h"
#include "flight/AircraftStabilizer.h"
#include "flight/Airscrew.h"
#include "flight/FlapsControl.h"
#include "flight/WingSweepControl.h"
#include "flight/debug/AircraftDebug.h"
#include "flight/debug/AircraftSketch.h"
#include "flight/debug/CameraFollowPlane.h"
#include "flight/debug/FlightInstruments.h"
#include "flight/debug/Gears.h"
#include "flight/debug/TestPhysics.h"
#include "flight/debug/TestUi.h"
#include "game/TestFlight.h"
#include "game/TestFlightUi.h"
#include "net/TaurelSceneEntity.h"
#include "net/signin/AuthorizationElement.h"
#include "presentation/camera/PlayerCamera.h"
#include "presentation/camera/PlayerCameraEffects.h"
#include "presentation/dolls/AircraftDollDataHolder.h"
#include "presentation/dolls/MothershipDollDataHolder.h"
#include "presentation/dolls/ProjectileDollDataHolder.h"
#include "presentation/dolls/StructureDollDataHolder.h"
#include "presentation/effects/AircraftEngine.h"
#include "presentation/effects/GloertAoaEffect.h"
#include "presentation/effects/ProjectileTrailDestroyer.h"
#include "presentation/effects/SupersonicGloert.h"
#include "presentation/sound/VoiceController.h"
#include "ui/battle/awareness/UiCustomElement.h"
#include "ui/battle/controls/ForbidStickControl.h"
#include "ui/battle/controls/InputHandler.h"
#include "ui/battle/controls/StickControlPanel.h"
#include "ui/battle/controls/ThroletteArrows.h"
#include "ui/battle/controls/ThroletteLever.h"
#include "ui/battle/controls/ThrolettePanel.h"
#include "ui/battle/controls/ThroletteStick.h"
#include "ui/battle/controls/ViewStick.h"
#include "ui/framework/InputFieldWithSelectedEvent.h"
#include "ui/framework/SceneLoaderProgress.h"
#include "ui/framework/SceneLoaderSplashScreen.h"
#include "ui/framework/ScreenFade.h"
#include "ui/framework/StartInitializerPanel.h"
#include "ui/framework/StartUiStateManager.h"
#include "ui/framework/SwitchToggle.h"
#include "ui/framework/TogglesController.h"
#include "ui/framework/UIAnimationComponent.h"
#include "ui/framework/UIButtonSound.h"
#include "ui/framework/UIPopupQuestNotification.h"
#include "ui/framework/UIPopupRateUs.h"
#include "ui/framework/UIPopupReward.h"
#include "ui/framework/UIPopupRewardsHint.h"
#include "ui/framework/UITabs.h"
#include "ui/framework/UITips.h"
#include "ui/menu/ChestRewardItem.h"
#include "ui/menu/MainMenuHeaderPanel.h"
#include "ui/menu/MainMenuUi.h"
#include "ui/menu/MainMenuUiPanel.h"
#include "ui/menu/MenuInitializingPanel.h"
#include "ui/menu/NewsButtons.h"
#include "ui/menu/PlainPanels.h"
#include "ui/menu/UICurrencyWidget.h"
#include "ui/menu/UIRewardItem.h"
#include "units/aircraft/AeroplaneAudio.h"
#include "units/aircraft/AeroplaneFlightControlSurfaces.h"

namespace Corvane::Falvora {

void AddKnownGameTypes() {
    GameLayers::SetNames();

    // core
    KnownTypes::Add<MainContextInitiator, StartContextInitiator, MenuContextInitiator, BattleContextInitiator>();
    KnownTypes::Add<CoroutineRunner, MenuPerformance, SceneLoader, TimeManager>();
    KnownTypes::Add<Optimizer, PostProcessOptimizer>();
    KnownTypes::Add<FPS60, RotationPerFrame, ToggleOnAndOff, SyncCameras, TestCompression, ReferencedFrom>();

    // flight
    KnownTypes::Add<PhysicalAircraft, AircraftControlModule, FlapsControl, WingSweepControl>();
    KnownTypes::Add<Engine, ImitationSurface, Airscrew, AircraftLiftSurface, AircraftStabilizer>();
    KnownTypes::Add<AircraftDebug, AircraftSketch, Test::AttackAngleWarning, Test::LowSpeedWarning,
                    Test::Speedometer>();
    KnownTypes::Add<Test::CameraFollowPlane, Test::Gears, Test::TestPhysics, Test::TestUi>();

    // units and battles
    KnownTypes::Add<Unit, Projectile, TaurelSceneEntity>();
    KnownTypes::Add<MapCenter, SpawnManager, SpawnGroup, AircraftSpawnPoint>();
    KnownTypes::Add<Cannon, Missiles, WeaponPylon, WeaponMuzzle>();
    KnownTypes::Add<ProjectileDollDataHolder>();

    // visual models and sound
    KnownTypes::Add<AircraftDollDataHolder, StructureDollDataHolder, MothershipDollDataHolder>();
    KnownTypes::Add<AeroplaneFlightControlSurfaces, AircraftEngine, AeroplaneAudioStub, VoiceController>();

    // interface
    KnownTypes::Add<ScreenFade, SceneLoaderProgress, SceneLoaderSplashScreen>();
    KnownTypes::Add<StartUiStateManager, StartInitializerPanel>();
    KnownTypes::Add<UIPopup, UIPopupInfo, UIPopupHint, UIPopupRewardsHint, UIPopupReward, UIPopupRewardItem>();
    KnownTypes::Add<UIPopupRateUs, UIPopupQuestNotification>();
    KnownTypes::Add<SwitchToggle, ToggleItem, TogglesController, UITabs, UITips, UIButtonSound, UIButtonSelection>();
    KnownTypes::Add<InputFieldWithSelectedEvent, UIAnimationComponent>();

    // menu
    KnownTypes::Add<MainMenuUiStateManager, MainMenuUi, MainMenuUiPopupExit, InitializingPanel,
                    MenuInitializingPanel>();
    KnownTypes::Add<MainMenuUiPanel, MainMenuHeaderPanel, MainMenuNotificationBoardButton, NotificationBoardWidget>();
    KnownTypes::Add<LootboxesPanel, MinerPanel, StatisticsPanel, RaitingsPanel, CustomGamePanel, AchievementsPanel>();
    KnownTypes::Add<BaseRewardItem, UIRewardItem, ChestRewardItem, UICurrencyWidget, AuthorizationElement>();

    // camera and effects
    KnownTypes::Add<PlayerCamera, PlayerCameraSettings, PlayerCameraEffects, PostProcessManager>();
    KnownTypes::Add<CameraShakeController, StressReceiver>();
    KnownTypes::Add<SupersonicGloert, GloertAoaEffect, ProjectileTrailDestroyer>();

    // battle display
    KnownTypes::Add<UiPanelBehaviour, UiCustomElement, UiCustomElementAsMaterial>();
    KnownTypes::Add<StickControl, StickControlPanel, InputHandler, ButtonState, ForbidStickControl, PushButton>();
    KnownTypes::Add<ViewStick, ThrolettePanel, ThroletteArrows, ThroletteLever, ThroletteStick>();

    // test flights
    KnownTypes::Add<TestFlight, TestFlightUi>();
}

}  // namespace Corvane::Falvora
