#include "ui/battle/awareness/UiTarget.h"

#include <algorithm>
#include <cmath>

#include "core/scene/SceneObjectUtils.h"
#include "engine/anim/Animator.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/battle/awareness/DistanceLabel.h"
#include "ui/battle/awareness/UiCustomElement.h"
#include "ui/framework/UiConstants.h"
#include "units/targets/TargetController.h"

namespace Corvane::Falvora::UI {

namespace {

constexpr int NeutralTeam = 2;
constexpr float CircleFar = 0.4f, CircleNear = 0.6f, SquareFar = 0.7f;  // sizes of the marker

}  // namespace

void UiTarget::Describe(Type<UiTarget>& type) {
    using Self = UiTarget;
    type.Fields<&Self::_button, &Self::_targetImage, &Self::_targetAircraftFarImage, &Self::_predictionImage,
                &Self::_healthbar, &Self::_lockingImage, &Self::_closeTargetCanvas, &Self::_farTargetCanvas,
                &Self::_lineRender, &Self::_text, &Self::_offsceenText, &Self::_distance, &Self::_elements>();
}

void UiTarget::Init(BattleUnitsHolder& unitsHolder, BattleViewSettings& battleViewSettings) {
    _battleView = &battleViewSettings;
    _myUnit = unitsHolder.Player();
}

void UiTarget::OnPointerDown(const PointerEvent&) {
    _pressedAt = Time::UnscaledNow();
}

/// However far the target has flown meanwhile. A thumb that stays for longer, or has moved, holds the stick, which lies
/// below.
void UiTarget::OnPointerUp(const PointerEvent& event) {
    constexpr float LongestTap = 0.5f;  // seconds
    if (Time::UnscaledNow() - _pressedAt > LongestTap) return;
    const auto from = _button->ToLocal(event.pressPosition), to = _button->ToLocal(event.position);
    if (from && to && glm::distance(*from, *to) < _button->Width() / 2) TryFocusingOnThisTarget();
}

void UiTarget::TryFocusingOnThisTarget() {
    if (_info && _myUnit && _myUnit->Parts().TargetController)
        _myUnit->Parts().TargetController->TryForceLockTarget(_info);
}

// ---- what it is told ----

void UiTarget::SetTarget(std::shared_ptr<TargetInfo> info) {
    _info = std::move(info);
    const Target& target = *Ref(_info->Target());
    const bool standsStill = target.Type() == TargetType::Structure || target.Type() == TargetType::Static;
    _viewSet = standsStill ? &_battleView->StaticTargetSettings : &_battleView->AirTargetSettings;
    _isAircraft = target.Type() == TargetType::Aircraft;
    _isNeutralEnemy = target.TeamId() == NeutralTeam;
    _isMothership = target.Unit() && target.Unit()->MothershipData();
    _lockingImage->SetSprite(_viewSet->mLockingIcon);
}

void UiTarget::SetAlly(bool targetIsAlly) {
    _isAlly = targetIsAlly;
    _canvasGroup->blocksPointers = !_isAlly;  // he may fly before an enemy
    const UiCustomElementColorPreset& preset = _elements->Preset();
    _elements->SetMainColor(_isAlly ? preset.AllyColor : preset.MainColor);
    _targetAircraftFarImage->SetSprite(_isAlly ? _viewSet->mAllyIcon : _viewSet->mDefaultIcon);
    _targetAircraftFarImage->SetColor(_isAlly ? preset.AllyColor : preset.DangerColor);
    _healthbar->SetSprite(_isAlly ? UiConstants::FriendlyHealthSprite() : UiConstants::EnemyHealthSprite());
    _offsceenText->Object().SetActive(!_isAlly);

    const Color asAlly = _isAircraft ? Color() : UiConstants::BlueColor();
    const Color asEnemy = _isNeutralEnemy ? UiConstants::GreenColor() : UiConstants::RedColor();
    _text->SetColor(_isAlly ? asAlly : asEnemy);
    _offsceenText->SetColor(_text->GetColor());
    if (!_isAircraft) _targetImage->SetColor(_isAlly ? asAlly : Color());
}

void UiTarget::SetText(const std::string& text, const std::string& targetType) {
    _plainLine = targetType;
    _selectedLine = text.empty() || targetType.empty() ? text + targetType : text + " (" + targetType + ")";
    _offsceenText->SetText(targetType);
}

void UiTarget::SetDistance(float distance) {
    if (_isAlly) return;
    if (distance > 0) {
        _distance->Show(distance);
    } else {
        _distance->Clear();
    }
}

void UiTarget::SetHealth(float healthPrecent) {
    _healthbar->SetFillAmount(healthPrecent);
}

void UiTarget::SetPrediction(Vector2 offset) {
    _predictionImage->GetRect().SetAnchoredPosition(offset);
    _lineRender->SetPoints(Vector2(0), offset);
}

// ---- its look ----

void UiTarget::UpdateLook() {
    if (!_info) return;
    const Lock lock = ShownLock();
    _text->SetText(_info->IsSelectedInAnyway() ? _selectedLine : _plainLine);
    ShowMarker(lock);
    ShowGroups(lock, CheckVisibility(*_info));
    ShowDetails(lock);
    KeepTypeOffArrow();
}

/// At the sides a long one would lie on it.
void UiTarget::KeepTypeOffArrow() {
    constexpr float HalfThatFits = 26;  // from its middle to the arrow, less a gap
    if (IsOnScreen()) return;
    Rect& rect = _offsceenText->GetRect();
    const float tooMuch = std::max(_offsceenText->LettersBox().Size().x / 2 - HalfThatFits, 0.0f);
    rect.SetAnchoredPosition({-std::cos(Angle()) * tooMuch, rect.AnchoredPosition().y});
}

bool UiTarget::CheckVisibility(const TargetInfo& info) {
    const Unit* unit = info.Target() ? info.Target()->Unit() : nullptr;
    return unit && unit->IsVisible();
}

UiTarget::Lock UiTarget::ShownLock() const {
    switch (_overrideTargetState) {
        case TargetState::Far:
            return {.isLocked = false, .isInCone = false, .isLocking = false};
        case TargetState::Locking:
            return {.isLocked = false, .isInCone = true, .isLocking = true};
        case TargetState::Locked:
            return {.isLocked = true, .isInCone = true, .isLocking = false};
        default:
            return {_info->IsLockedSecondary(), _info->UnderCrosshairSecondary(),
                    _info->UnderLockingPrimary() || _info->UnderLockingSecondary()};
    }
}

void UiTarget::ShowMarker(const Lock& lock) {
    const SpriteRef* sprite = lock.isLocked || lock.isLocking ? &_viewSet->Square() : &_viewSet->Circle();
    if (!lock.isLocked && _info->IsLockedPrimary()) sprite = &_viewSet->cannonLockIcon;
    if (_info->Obstacle) sprite = &_viewSet->mObstacleIcon;
    _targetImage->SetSprite(*sprite);

    float scale = lock.isInCone ? CircleNear : CircleFar;
    if (lock.isLocking) scale = 1;
    if (lock.isLocked) scale = _info->UnderCrosshairSecondaryHalfRange ? 1 : SquareFar;
    SceneObjectUtils::SetLocalScaleFast(_targetImage->Object(), Vector3(scale));

    if (lock.isLocked || !lock.isLocking) {
        _targetImage->SetEnabled(!(_isAlly && _isAircraft));
    } else if (Time::Now() > _currentTime + BLINK_INTERVAL) {
        _currentTime = Time::Now();
        _targetImage->SetEnabled(!_targetImage->IsEnabled());
    }
}

void UiTarget::ShowGroups(const Lock& lock, bool isVisible) {
    static const NameId Locking{"Locking"}, Hidden{"Hidden"}, Framed{"Framed"};
    const bool isSimple = _isAlly || !(lock.isLocked || lock.isLocking || lock.isInCone);
    const bool looksSimple = _isAircraft && (isSimple || _info->Obstacle);
    _farTargetCanvas->SetAlpha(!IsOnScreen() || !looksSimple ? 0 : _info->Obstacle ? 0.5f : 1);
    _closeTargetCanvas->SetAlpha(IsOnScreen() && !looksSimple ? 1 : 0);
    _canvasGroup->SetAlpha(FrameAlpha(isVisible));

    _animator->SetBool(Locking, lock.isLocking);
    _animator->SetBool(Hidden, !isVisible);
    _animator->SetBool(Framed, !looksSimple && (lock.isLocked || lock.isLocking));
}

float UiTarget::FrameAlpha(bool isVisible) const {
    if (_isAlly) return IsOnScreen() ? 0.5f : 0;
    const Target* target = _info->Target();
    const bool isThere = target && target->Alive() && target->Object().IsActive();
    return isThere && isVisible && (IsOnScreen() || _viewSet->ShowOffScreen) ? 1 : 0;
}

void UiTarget::ShowDetails(const Lock& lock) {
    const bool details = (_info->IsLockedPrimary() || lock.isLocked) && !_isAlly;
    const bool wasHit = _info->Target() && _info->Target()->HasBeenHitRecently();
    _healthbar->Object().SetActive((details || wasHit || _isMothership) && !(_customStates & HealthDisabled));

    const bool predicts = _isAircraft && details && !(_customStates & PredictionDisabled);
    _predictionImage->Object().SetActive(predicts);
    _lineRender->Object().SetActive(predicts);
}

float UiTarget::Importance() const {
    constexpr float BeforeAll = 1e6f;
    return float(2 * _info->IsSelectedInAnyway() + _lastActualTarget) * BeforeAll;
}

}  // namespace Corvane::Falvora::UI
