/*
 * Sets the damage effect from the player's health and, while he is out of the border, shows a call
 * to return, a timer and a marker at the map's centre. Follow does both, the second only for a
 * unit that has a border controller.
 */
#include "ui/battle/instruments/FullScreenEffectsPanel.h"

#include "engine/ui/Text.h"
#include "ui/battle/awareness/MapCenterTracking.h"
#include "ui/battle/instruments/FullScreenDamageEffect.h"
#include "units/BattleBorderController.h"

namespace Corvane::Falvora::UI {

void FullScreenEffectsPanel::Describe(Type<FullScreenEffectsPanel>& type) {
    using Self = FullScreenEffectsPanel;
    type.Fields<&Self::_damageEffect, &Self::_uiCenterMap, &Self::_returnToBattleText, &Self::_returnToBattleTimer>();
}

void FullScreenEffectsPanel::Init(MapCenter* mapCenter, PlayerCamera& planeCamera) {
    _mapCenter = mapCenter;
    _planeCamera = &planeCamera;
}

void FullScreenEffectsPanel::OnEnable() {
    _returnToBattleText->SetTerm("ReturnToBattle");
    // Sets only the goal, so red left from before fades out and isn't cut off.
    _damageEffect->SetEffectIntensity(0);
}

void FullScreenEffectsPanel::Follow(Unit& player) {
    // Health is a share of 1 here: at 0.75 the effect goes to 0.25.
    _damageEffect->SetEffectIntensity(1 - player.Data()->Status().CurrentHealthPercent());
    if (const BattleBorderController* border = player.Parts().BattleBorderController.Get()) ShowWayBack(*border);
}

void FullScreenEffectsPanel::ShowWayBack(const BattleBorderController& border) {
    const bool isOut = border.IsOutOfBorder && _mapCenter;
    // These run in both cases, so that coming back inside hides all three again.
    _returnToBattleText->Object().SetActive(isOut);
    _returnToBattleTimer->Object().SetActive(isOut);
    _uiCenterMap->Object().SetActive(isOut);
    if (!isOut) return;

    // With no time left the number is blank, but the call and the marker stay.
    _returnToBattleTimer->SetText(border.EstimatedTime() > 0 ? std::to_string(border.EstimatedTime()) : "");
    const HudProjection projection(*_planeCamera, *this, HudProjection::Middle::WholePixel);
    _uiCenterMap->MoveTo(projection.Place(_mapCenter->Center(), _uiCenterMap->Width()));
}

}  // namespace Corvane::Falvora::UI
