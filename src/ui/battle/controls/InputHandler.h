#pragma once

#include "battle/BattleUnitsHolder.h"
#include "core/InstanceOfWorld.h"
#include "ui/battle/controls/ButtonState.h"
#include "ui/battle/controls/StickControl.h"

namespace Corvane::Falvora::UI {

/// Hands the stick and the pedals on the screen to the player's aircraft, as his settings want it.
class InputHandler : public Component {
public:
    static void Describe(Type<InputHandler>& type);
    void Init(BattleUnitsHolder& unitsHolder) { _battleManager = &unitsHolder; }

    /// That of the running battle, or none.
    static constexpr InstanceOfWorld<InputHandler> Instance{};

    /// Off: the stick is hidden, and the aircraft keeps what it was told last.
    bool IsEnabled = true;
    /// Behind the stick.
    SceneObject* Background() const { return _background.Get(); }
    /// The player has changed how he steers.
    void Reinit();

    void OnCreate() override;
    void OnStart() override { Reinit(); }
    void OnFrame() override;

private:
    float Yaw() const;

    Ref<StickControl> _stick;
    Ref<ButtonState> _leftYaw, _rightYaw;
    Ref<SceneObject> _background;
    Ref<Rect> _yawButtonsRect;

    bool _fixedStick = false, _visibleStick = false, _inversionX = false, _inversionY = false, _rightSide = false;
    bool _isMirrored = false;
    BattleUnitsHolder* _battleManager = nullptr;
};

}  // namespace Corvane::Falvora::UI
