#include "ui/battle/HudTypes.h"

#include "battle/BattleViewSettings.h"
#include "battle/MapCenter.h"
#include "battle/TargetsManager.h"
#include "battle/areas/AreasOfEffectHolder.h"
#include "battle/projectiles/ProjectileAggregator.h"
#include "engine/scene/Template.h"
#include "presentation/camera/PlayerCamera.h"
#include "ui/battle/awareness/ArrowPanel.h"
#include "ui/battle/awareness/DamageCompass.h"
#include "ui/battle/awareness/DamageMarker.h"
#include "ui/battle/awareness/DistanceLabel.h"
#include "ui/battle/awareness/HudLabel.h"
#include "ui/battle/awareness/MapCenterTracking.h"
#include "ui/battle/awareness/MarkersPanel.h"
#include "ui/battle/awareness/MissileDetectorPanel.h"
#include "ui/battle/awareness/MissileUiWarning.h"
#include "ui/battle/awareness/RadarPanel.h"
#include "ui/battle/awareness/TargetsPanel.h"
#include "ui/battle/awareness/UIDamageCounter.h"
#include "ui/battle/awareness/UIDamageCounterElement.h"
#include "ui/battle/awareness/UiMarker.h"
#include "ui/battle/awareness/UiTarget.h"
#include "ui/battle/awareness/sights/BombCrosshair.h"
#include "ui/battle/awareness/sights/CCTVCameraPanel.h"
#include "ui/battle/awareness/sights/CannonCrosshair.h"
#include "ui/battle/awareness/sights/CrosshairPanel.h"
#include "ui/battle/awareness/sights/MissilesCrosshair.h"
#include "ui/battle/awareness/sights/TrackingMissilesCrosshair.h"
#include "ui/battle/awareness/sights/UnguidedMissileCrosshair.h"
#include "ui/battle/controls/Blinker.h"
#include "ui/battle/controls/ChangesSides.h"
#include "ui/battle/controls/FlaresButton.h"
#include "ui/battle/controls/WeaponPrimaryButton.h"
#include "ui/battle/controls/WeaponSecondaryButton.h"
#include "ui/battle/controls/WeaponSelectorButton.h"
#include "ui/battle/controls/WeaponSelectorSlot.h"
#include "ui/battle/instruments/AltitudePanel.h"
#include "ui/battle/instruments/FreeFlightHudPanel.h"
#include "ui/battle/instruments/FullScreenDamageEffect.h"
#include "ui/battle/instruments/FullScreenEffectsPanel.h"
#include "ui/battle/instruments/HealthPanel.h"
#include "ui/battle/instruments/HorizontPanel.h"
#include "ui/battle/instruments/InertialIndicatorPanel.h"
#include "ui/battle/instruments/SpeedPanel.h"
#include "ui/battle/instruments/StatusPanel.h"
#include "ui/battle/instruments/UiRubber.h"
#include "ui/framework/ShopViewSettings.h"
#include "ui/framework/UiStateManager.h"

namespace Corvane::Falvora {

void AddHudTypes() {
    KnownTypes::Add<ArrowPanel>();
    KnownTypes::Add<DamageCompass>();
    KnownTypes::Add<DamageMarker>();
    KnownTypes::Add<DistanceLabel>();
    KnownTypes::Add<HudLabel>();
    KnownTypes::Add<HudLabels>();
    KnownTypes::Add<MapCenterTracking>();
    KnownTypes::Add<MarkersPanel>();
    KnownTypes::Add<MissileDetectorPanel>();
    KnownTypes::Add<MissileUiWarning>();
    KnownTypes::Add<RadarPanel>();
    KnownTypes::Add<TargetsPanel>();
    KnownTypes::Add<UIDamageCounter>();
    KnownTypes::Add<UIDamageCounterElement>();
    KnownTypes::Add<UiMarker>();
    KnownTypes::Add<UiTarget>();
    KnownTypes::Add<BombCrosshair>();
    KnownTypes::Add<CCTVCameraPanel>();
    KnownTypes::Add<CannonCrosshair>();
    KnownTypes::Add<CrosshairPanel>();
    KnownTypes::Add<MissilesCrosshair>();
    KnownTypes::Add<TrackingMissilesCrosshair>();
    KnownTypes::Add<UnguidedMissileCrosshair>();
    KnownTypes::Add<Blinker>();
    KnownTypes::Add<FlaresButton>();
    KnownTypes::Add<ChangesSides>();
    KnownTypes::Add<WeaponPrimaryButton>();
    KnownTypes::Add<WeaponSecondaryButton>();
    KnownTypes::Add<WeaponSelectorButton>();
    KnownTypes::Add<WeaponSelectorSlot>();
    KnownTypes::Add<AltitudePanel>();
    KnownTypes::Add<FreeFlightHudPanel>();
    KnownTypes::Add<FullScreenDamageEffect>();
    KnownTypes::Add<FullScreenEffectsPanel>();
    KnownTypes::Add<HealthPanel>();
    KnownTypes::Add<HorizontPanel>();
    KnownTypes::Add<InertialIndicatorPanel>();
    KnownTypes::Add<SpeedPanel>();
    KnownTypes::Add<StatusPanel>();
    KnownTypes::Add<UiRubber>();
}

}  // namespace Corvane::Falvora
