#pragma once

#include "battle/BattleUnitsHolder.h"
#include "engine/graphics/Material.h"
#include "engine/scene/Template.h"
#include "ui/framework/UiStateManager.h"

namespace Corvane::Falvora {

/// For developers: F1 brings up all instruments of the player's aircraft, F2 curves of how it flies, F3 the frame for
/// cheats, of which there are none. F4 hands the aircraft to the mouse, and F5 gives it the helpers for staged shots.
class DevInstruments : public Component {
public:
    static void Describe(Type<DevInstruments>& type);
    void Init(BattleUnitsHolder& unitsHolder, UiStateManager& panels) {
        _unitsHolder = &unitsHolder;
        _panels = &panels;
    }

    void OnFrame() override;

private:
    void SwitchCurves();
    void FlyByMouse(Unit& player);
    void Stage(Unit& player);

    Ref<SceneObject> _instruments;
    std::shared_ptr<Template> _mouseControl;
    std::vector<std::shared_ptr<const Material>> _skins;
    BattleUnitsHolder* _unitsHolder = nullptr;
    UiStateManager* _panels = nullptr;
};

}  // namespace Corvane::Falvora
