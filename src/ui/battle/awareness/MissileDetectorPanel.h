#pragma once

#include "ui/battle/instruments/PlayerPanel.h"

namespace Corvane::Falvora {
inline namespace Effects {
class PlayerCamera;
}  // namespace Effects
inline namespace UI {
class MissileUiWarning;
}  // namespace UI
}  // namespace Corvane::Falvora

namespace Corvane::Falvora::UI {

class HudProjection;

/// Warns of every missile that is after the player, by a sign and by a tone.
class MissileDetectorPanel : public PlayerPanel {
public:
    using Base = PlayerPanel;
    static void Describe(Type<MissileDetectorPanel>& type);
    void Init(PlayerCamera& cameraManager) { _cameraManager = &cameraManager; }

    void TryClearWarnings() { KeepWarnings(0); }

    void OnDisable() override { TryClearWarnings(); }

protected:
    void Follow(Unit& player) override;

private:
    void UpdateWarningList(const BattleData& battle);
    void UpdateWarningUi(MissileUiWarning& warning, const HudProjection& projection) const;
    MissileUiWarning& CreateWarningReference();
    void KeepWarnings(std::size_t count);

    Ref<Rect> _contentRectTranform;  // missiles that are out of sight are shown along its edge
    Ref<MissileUiWarning> _missileReference;
    std::shared_ptr<SoundClip> _missileWarningSound;
    Ref<AudioSource> _lockSource;

    std::vector<Ref<MissileUiWarning>> _missileUiWarnings;  // in the order of the missiles
    PlayerCamera* _cameraManager = nullptr;
};

}  // namespace Corvane::Falvora::UI
