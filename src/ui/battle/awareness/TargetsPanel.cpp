#include "ui/battle/awareness/TargetsPanel.h"

#include "battle/UiTargetViewSet.h"
#include "battle/weapons/WeaponEquipBase.h"
#include "core/LeadAiming.h"
#include "engine/base/Text.h"
#include "engine/scene/World.h"
#include "engine/ui/Rect.h"
#include "ui/battle/awareness/UiTarget.h"
#include "units/targets/TargetController.h"

namespace Corvane::Falvora::UI {

void TargetsPanel::Describe(Type<TargetsPanel>& type) {
    using Self = TargetsPanel;
    type.Fields<&Self::mTargetReference, &Self::mTargetPanel, &Self::_instruments>();
}

void TargetsPanel::OnCreate() {
    Base::OnCreate();
    _unitsHolder->OnPlayerUpdated.Subscribe(this, &TargetsPanel::OnPlayerUpdated);
    if (Player()) OnPlayerUpdated(nullptr, *Player());
}

void TargetsPanel::OnPlayerUpdated(Unit* previous, Unit& current) {
    if (previous) {
        previous->EventsManager().OnDie.Unsubscribe(this, &TargetsPanel::OnDie);
        previous->EventsManager().OnTargetAdded.Unsubscribe(this, &TargetsPanel::AddTarget);
        previous->EventsManager().OnTargetRemoved.Unsubscribe(this, &TargetsPanel::RemoveTarget);
    }
    current.EventsManager().OnDie.Subscribe(this, &TargetsPanel::OnDie);
    current.EventsManager().OnTargetAdded.Subscribe(this, &TargetsPanel::AddTarget);
    current.EventsManager().OnTargetRemoved.Subscribe(this, &TargetsPanel::RemoveTarget);
    UpdateTargets();
}

TargetController* TargetsPanel::TargetController() const {
    return Player() ? Player()->Parts().TargetController.Get() : nullptr;
}

Target* TargetsPanel::LocalPlayerTarget() const {
    return Player() ? Player()->Parts().Target.Get() : nullptr;
}

// ---- the list ----

UiTarget* TargetsPanel::GetTarget(const Unit& target) const {
    for (const auto& frame : _targets) {
        const Target* shown = frame->GetTargetInfo()->Target();
        if (shown && shown->Unit() == &target) return frame.Get();
    }
    return nullptr;
}

void TargetsPanel::AddTarget(const TargetRef& info) {
    const Target *target = info->Target(), *own = LocalPlayerTarget();
    if (!target || target == own) return;
    RemoveTarget(info);

    const Unit* unit = target->Unit();
    const bool isAlly = own && unit && own->IsAllyTo(*unit);
    auto& frame = GetWorld().Instantiate<UiTarget>(mTargetReference->Object(), {.parent = &mTargetPanel->Object()});
    frame.SetTarget(info);
    frame.SetAlly(isAlly);
    if (target->ViewSet() && target->ViewSet()->ShowName) {
        const AircraftUnitData* aircraft = unit && !isAlly ? unit->AircraftData() : nullptr;
        frame.SetText(unit && unit->StructureData() ? "" : target->Name(),
                      aircraft ? ToUpper(aircraft->Profile()->ShortName()) : "");
    }
    _targets.push_back(&frame);
}

void TargetsPanel::RemoveTarget(const TargetRef& info) {
    const auto frame = std::ranges::find_if(_targets, [&](auto& each) { return each->GetTargetInfo() == info; });
    if (frame == _targets.end()) return;
    (*frame)->Object().Destroy();
    _targets.erase(frame);
}

void TargetsPanel::UpdateTargets() {
    if (!TargetController()) return;
    Clear();
    for (const TargetRef& info : TargetController()->AllTargets()) AddTarget(info);
}

void TargetsPanel::Clear() {
    for (auto& frame : _targets) frame->Object().Destroy();
    _targets.clear();
}

// ---- every frame ----

void TargetsPanel::Follow(Unit& player) {
    const HudProjection projection(*_cameraManager, *this);
    for (auto& frame : _targets) UpdateTargetState(*frame, projection, *player.Data());
}

void TargetsPanel::UpdateTargetState(UiTarget& frame, const HudProjection& projection, UnitData& player) {
    const Target* target = frame.GetTargetInfo()->Target();
    if (!target) return frame.Object().SetActive(false);

    constexpr float ArrowReach = 40;
    HudPlace place = projection.Place(target->Position(), frame.Width());
    for (const auto& instrument : _instruments) {
        if (place.isOnScreen) break;
        const Vector2 at = instrument->Object().LocalPosition();
        const Box2D box = instrument->LocalBox();
        place.KeepOutOf(Box2D{box.min + at, box.max + at}.Shrunk(-ArrowReach));
    }
    frame.MoveTo(place);
    const bool isFollowed = frame.GetTargetInfo() == player.Status().LastActualTarget();
    frame.SetLastActualTarget(isFollowed);
    if (target->ViewSet() && target->ViewSet()->ShowDistance)
        frame.SetDistance(place.isOnScreen || isFollowed ? place.distance : 0);
    frame.SetHealth(place.isOnScreen && target->Unit() ? target->Unit()->Data()->Status().CurrentHealthPercent() : 0);
    if (place.isOnScreen && player.Status().PrimaryWeapon()) {
        const Vector3 lead =
            Utility::FirstOrderIntercept(projection.View().position, player.Flight()->Velocity(),
                                         Cannon::PROJECTILE_SPEED, target->Position(), target->Velocity());
        frame.SetPrediction(Vector2(projection.ToCanvas(lead)) - place.position);
    }
    frame.UpdateLook();
    frame.Object().SetActive(place.distance <= TargetController::SEARCH_TARGETS_DISTANCE);
}

}  // namespace Corvane::Falvora::UI
