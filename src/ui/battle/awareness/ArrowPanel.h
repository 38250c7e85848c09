#pragma once

#include "ui/battle/instruments/PlayerPanel.h"

namespace Corvane::Falvora {
inline namespace Effects {
class PlayerCamera;
}  // namespace Effects
}  // namespace Corvane::Falvora

namespace Corvane::Falvora::UI {

/// An arrow in three dimensions that points at the nearest target, whose name stands below it.
class ArrowPanel : public PlayerPanel {
public:
    using Base = PlayerPanel;
    static void Describe(Type<ArrowPanel>& type);
    void Init(PlayerCamera& cameraManager) { _cameraManager = &cameraManager; }

protected:
    void Follow(Unit& player) override;

private:
    static Target* FindNearest(const Unit& player);

    Ref<Text> _targetText;
    Ref<SceneObject> _arrow;       // its parent's axes are the camera's
    Ref<SceneObject> _instrument;  // the arrow on its dial
    PlayerCamera* _cameraManager = nullptr;
    Handle _named;
};

}  // namespace Corvane::Falvora::UI
