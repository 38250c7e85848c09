#pragma once

#include "battle/BattleUnitsHolder.h"
#include "engine/ui/PointerEvents.h"
#include "engine/ui/Sprite.h"
#include "ui/battle/awareness/HudPointer.h"

namespace Corvane::Falvora {
inline namespace Battle {
class BattleViewSettings;
}  // namespace Battle
inline namespace UI {
class DistanceLabel;
class UiCustomElement;
class UiTargetViewSet;
}  // namespace UI
}  // namespace Corvane::Falvora

namespace Corvane::Falvora::UI {

/// Looks that a lesson forces on a frame.
enum class TargetState { NotDefined = -1, Far = 1, Locking = 2, Locked = 3, CannonFar = 5, CannonClose = 6 };

/// The frame of one target: who it is, how far away, how healthy, how far the lock has come and where to aim. A tap on
/// it turns the weapons to that target.
class UiTarget : public HudPointer, public IPointerPress {
public:
    using Base = HudPointer;
    static constexpr float BLINK_INTERVAL = 0.15f;
    /// Flags for what a lesson leaves out.
    enum TargetElementStates { None = 0, HealthDisabled = 1, PredictionDisabled = 2 };

    static void Describe(Type<UiTarget>& type);
    void Init(BattleUnitsHolder& unitsHolder, BattleViewSettings& battleViewSettings);

    // Once, in this order.
    void SetTarget(std::shared_ptr<TargetInfo> info);
    void SetAlly(bool targetIsAlly);
    /// The name shows only while a weapon aims at it.
    void SetText(const std::string& text, const std::string& targetType);
    const std::shared_ptr<TargetInfo>& GetTargetInfo() const { return _info; }

    /// 0 shows none; allies never do.
    void SetDistance(float distance);
    void SetHealth(float healthPrecent);
    /// From the frame to where a shell would meet the target.
    void SetPrediction(Vector2 offset);
    /// It is the one that the player follows.
    void SetLastActualTarget(bool isLastActual) { _lastActualTarget = isLastActual; }
    /// In every frame, after all that: takes the look that the lock calls for.
    void UpdateLook();

    /// First whom the weapons aim at.
    float Importance() const override;

    void ForceSetState(TargetState state) { _overrideTargetState = state; }
    void SetElementStates(int states) { _customStates = states; }

    void TryFocusingOnThisTarget();
    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent& event) override;
    static bool CheckVisibility(const TargetInfo& info);

private:
    /// Of the missiles, as it is shown.
    struct Lock {
        bool isLocked, isInCone, isLocking;
    };

    Lock ShownLock() const;
    float FrameAlpha(bool isVisible) const;
    void ShowMarker(const Lock& lock);
    void ShowGroups(const Lock& lock, bool isVisible);
    void ShowDetails(const Lock& lock);
    void KeepTypeOffArrow();

    Ref<Rect> _button;  // where a tap counts
    Ref<Image> _targetImage, _targetAircraftFarImage, _predictionImage, _healthbar, _lockingImage;
    Ref<CanvasGroup> _closeTargetCanvas, _farTargetCanvas;  // the detailed look and the simple one
    Ref<LineGraphic> _lineRender;
    Ref<Text> _text, _offsceenText;
    Ref<DistanceLabel> _distance;
    Ref<UiCustomElement> _elements;

    const BattleViewSettings* _battleView = nullptr;
    const UiTargetViewSet* _viewSet = nullptr;
    std::shared_ptr<TargetInfo> _info;
    Ref<Unit> _myUnit;
    std::string _plainLine, _selectedLine;
    bool _isAlly = false, _isAircraft = false, _isNeutralEnemy = false, _isMothership = false;
    bool _lastActualTarget = false;
    float _currentTime = 0;  // of the last blink
    float _pressedAt = 0;    // by Time::UnscaledNow
    TargetState _overrideTargetState = TargetState::NotDefined;
    int _customStates = None;
};

}  // namespace Corvane::Falvora::UI
