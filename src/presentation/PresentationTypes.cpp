#include "presentation/PresentationTypes.h"

#include "core/ITutorialProgress.h"
#include "data/profile/PlayerProfile.h"
#include "engine/scene/Template.h"
#include "presentation/camera/CameraShakeController.h"
#include "presentation/camera/ObserverManager.h"
#include "presentation/camera/PlayerCamera.h"
#include "presentation/camera/PlayerCameraEffects.h"
#include "presentation/camera/PlayerCameraSettings.h"
#include "presentation/camera/PostProcessManager.h"
#include "presentation/camera/ProjectileCamera.h"
#include "presentation/camera/StressReceiver.h"
#include "presentation/destruction/ChunkController.h"
#include "presentation/destruction/DestructionPoint.h"
#include "presentation/destruction/Explosion.h"
#include "presentation/destruction/MothershipDebris.h"
#include "presentation/dolls/AircraftDollDataHolder.h"
#include "presentation/dolls/MothershipDollDataHolder.h"
#include "presentation/dolls/ProjectileDollDataHolder.h"
#include "presentation/dolls/StructureDollDataHolder.h"
#include "presentation/effects/AircraftEngine.h"
#include "presentation/effects/AircraftShadows.h"
#include "presentation/effects/ChineseDragon.h"
#include "presentation/effects/Dissolver.h"
#include "presentation/effects/FlareBrightnessRandomizer.h"
#include "presentation/effects/FpsMeter.h"
#include "presentation/effects/GloertAoaEffect.h"
#include "presentation/effects/MainMenuLighting.h"
#include "presentation/effects/ProjectileTrailDestroyer.h"
#include "presentation/effects/RestoreAreaVisualEffect.h"
#include "presentation/effects/SupersonicGloert.h"
#include "presentation/hangar/ChestInstance.h"
#include "presentation/hangar/GroundShadow.h"
#include "presentation/hangar/HangarCart.h"
#include "presentation/hangar/HangarCartSlot.h"
#include "presentation/hangar/HangarCartSystem.h"
#include "presentation/hangar/HangarChestController.h"
#include "presentation/hangar/HangarController.h"
#include "presentation/hangar/HangarFraming.h"
#include "presentation/hangar/ItemControl.h"
#include "presentation/hangar/SmoothOrbitCam.h"
#include "presentation/imaging/ImageProcessingManager.h"
#include "presentation/imaging/ImageProcessingTrigger.h"
#include "presentation/sound/MultitrackController.h"
#include "presentation/sound/VoiceController.h"
#include "presentation/weather/CloudsGenerator.h"
#include "presentation/weather/GradientFogControl.h"
#include "presentation/weather/MapWeather.h"
#include "presentation/weather/OptimizationLayers.h"
#include "presentation/weather/Thunderstorm.h"
#include "services/rewards/RewardsManager.h"
#include "ui/framework/UiStateManager.h"
#include "ui/framework/loading/ScreenFade.h"
#include "units/IEntitiesCreator.h"

namespace Corvane::Falvora {

void AddPresentationTypes() {
    KnownTypes::Add<CameraShakeController>();
    KnownTypes::Add<ObserverManager, ObserverPoint>();
    KnownTypes::Add<PlayerCamera>();
    KnownTypes::Add<PlayerCameraEffects>();
    KnownTypes::Add<PlayerCameraSettings>();
    KnownTypes::Add<PostProcessManager>();
    KnownTypes::Add<TutorialProjectileCamera>();
    KnownTypes::Add<StressReceiver>();
    KnownTypes::Add<ChunkController>();
    KnownTypes::Add<DestructionPoint>();
    KnownTypes::Add<Explosion>();
    KnownTypes::Add<MothershipDebris>();
    KnownTypes::Add<AircraftDollDataHolder>();
    KnownTypes::Add<MothershipDollDataHolder>();
    KnownTypes::Add<ProjectileDollDataHolder>();
    KnownTypes::Add<StructureDollDataHolder>();
    KnownTypes::Add<AircraftEngine>();
    KnownTypes::Add<FlareBrightnessRandomizer>();
    KnownTypes::Add<GloertAoaEffect>();
    KnownTypes::Add<ProjectileTrailDestroyer>();
    KnownTypes::Add<RestoreAreaVisualEffect>();
    KnownTypes::Add<SupersonicGloert>();
    KnownTypes::Add<ChestInstance>();
    KnownTypes::Add<GroundShadow>();
    KnownTypes::Add<HangarFraming>();
    KnownTypes::Add<MainMenuLighting, MainMenuPlaneLighting>();
    KnownTypes::Add<HangarCart>();
    KnownTypes::Add<HangarCartSlot>();
    KnownTypes::Add<HangarCartSystem>();
    KnownTypes::Add<HangarChestController>();
    KnownTypes::Add<HangarController>();
    KnownTypes::Add<ItemControl>();
    KnownTypes::Add<SmoothOrbitCam>();
    KnownTypes::Add<Dissolver>();
    KnownTypes::Add<AircraftShadows>();
    KnownTypes::Add<Props::ChineseDragon>();
    KnownTypes::Add<FpsMeter>();
    KnownTypes::Add<ImageProcessing::ImageProcessingManager, ImageProcessing::ImageProcessingFrameCapture>();
    KnownTypes::Add<ImageProcessing::ImageProcessingTrigger>();
    KnownTypes::Add<CloudsGenerator, CloudsManager>();
    KnownTypes::Add<GradientFogControl>();
    KnownTypes::Add<MapWeather, WeatherSystem, Weather>();
    KnownTypes::Add<OptimizationLayers>();
    KnownTypes::Add<Thunderstorm>();
    KnownTypes::Add<MultitrackController>();
    KnownTypes::Add<VoiceController>();
}

}  // namespace Corvane::Falvora
