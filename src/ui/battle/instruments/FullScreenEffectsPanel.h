#pragma once

#include "ui/battle/instruments/PlayerPanel.h"

namespace Corvane::Falvora {
inline namespace Effects {
class PlayerCamera;
}  // namespace Effects
inline namespace Battle {
class MapCenter;
}  // namespace Battle
inline namespace UI {
class FullScreenDamageEffect;
class MapCenterTracking;
}  // namespace UI
}  // namespace Corvane::Falvora

namespace Corvane::Falvora::UI {

/// The red of a damaged aircraft, and the call back into the battle area.
class FullScreenEffectsPanel : public PlayerPanel {
public:
    using Base = PlayerPanel;
    static void Describe(Type<FullScreenEffectsPanel>& type);
    /// A map without a centre has no border.
    void Init(MapCenter* mapCenter, PlayerCamera& planeCamera);

    void OnEnable() override;

protected:
    void Follow(Unit& player) override;

private:
    void ShowWayBack(const BattleBorderController& border);

    Ref<FullScreenDamageEffect> _damageEffect;
    Ref<MapCenterTracking> _uiCenterMap;
    Ref<Text> _returnToBattleText, _returnToBattleTimer;
    MapCenter* _mapCenter = nullptr;
    PlayerCamera* _planeCamera = nullptr;
};

}  // namespace Corvane::Falvora::UI
