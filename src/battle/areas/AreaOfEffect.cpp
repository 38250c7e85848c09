#include "battle/areas/AreaOfEffect.h"

#include <algorithm>

#include "engine/base/Text.h"
#include "engine/ui/Rect.h"
#include "engine/ui/Text.h"
#include "units/targets/Target.h"

namespace Corvane::Falvora::Battle {

void AreaOfEffect::Describe(Type<AreaOfEffect>& type) {
    using Self = AreaOfEffect;
    type.Fields<&Self::_timer, &Self::_cooldown, &Self::_height, &Self::_radius, &Self::_team>();
}

void AreaOfEffect::Init(TargetsManager& targetsManager, BattleUnitsHolder& unitsHolder,
                        AreasOfEffectHolder& areasHolder, ITutorialTriggers* tutorialService) {
    _targetsManager = &targetsManager;
    _unitsHolder = &unitsHolder;
    _areasHolder = &areasHolder;
    _tutorialService = tutorialService;
    targetsManager.OnTargetRemoved.Subscribe(this, &AreaOfEffect::OnTargetRemoved);
}

void AreaOfEffect::OnCreate() {
    for (EffectBase* effect : Object().GetAllBelow<EffectBase>()) RegisterEffect(*effect);
}

void AreaOfEffect::OnStart() {
    _areasHolder->RegisterArea(*this);
    if (_timer) PlaceCountdown();
}

void AreaOfEffect::OnDestroy() {
    _areasHolder->UnregisterArea(*this);
}

void AreaOfEffect::OnTargetRemoved(Target& target) {
    _cooldowns.erase(&target);
}

// ---- serving ----

void AreaOfEffect::OnFrame() {
    const Unit* player = _unitsHolder->Player();
    Target* playersTarget = player ? player->Parts().Target.Get() : nullptr;
    if (_timer) UpdateCountdown(playersTarget);
    if (!playersTarget) return;
    for (const Ref<Target>& target : _targetsManager->AllTargets()) {
        if (!target->Unit() || !target->Alive() || !IsMeantFor(*target->Unit())) continue;
        if (Contains(target->Position()) && RemainingCooldown(*target) <= 0) Serve(*target);
    }
}

bool AreaOfEffect::IsMeantFor(Unit& unit) const {
    const UnitControlType control = unit.Data()->Status().controlType;
    const bool isFlownHere = control == UnitControlType::AircraftBot || control == UnitControlType::AircraftUser;
    return isFlownHere && IsForTeam(unit.TeamId()) && std::ranges::count(_ignoreList, Ref(&unit)) == 0;
}

bool AreaOfEffect::Contains(const Vector3& point) const {
    const Vector3 offset = point - Object().Position();
    return std::abs(offset.y) <= _height && LengthSquared(Vector2(offset.x, offset.z)) <= _radius * _radius;
}

float AreaOfEffect::RemainingCooldown(Target& target) const {
    const auto served = _cooldowns.find(&target);
    return served == _cooldowns.end() ? 0 : std::max(_cooldown - (Time::Now() - served->second), 0.0f);
}

void AreaOfEffect::Serve(Target& target) {
    _cooldowns[&target] = Time::Now();
    for (const Ref<EffectBase>& effect : std::vector(_effects))
        if (effect) effect->Apply(*target.Unit());
    if (_tutorialService && target.Unit() == _unitsHolder->Player())
        _tutorialService->HandleTutorialTrigger(TutorialTriggerType::TriggeredAmmoRefill, "");
}

// ---- the countdown ----

void AreaOfEffect::PlaceCountdown() {
    if (Rect* board = _timer->Object().Parent()->Get<Rect>()) {
        board->SetAnchoredPosition({0, 0});
        board->SetSizeDelta({2 * _radius, _height / 2});
    }
    _timer->Get<Rect>()->SetAnchoredPosition({0, _height / 2});
}

void AreaOfEffect::UpdateCountdown(Target* player) {
    const bool isHis = player && !player->IsDead() && IsForTeam(player->TeamId());
    const float remaining = isHis ? RemainingCooldown(*player) : 0;
    const int seconds = remaining > 0 && remaining < _cooldown ? int(remaining) : -1;
    if (std::exchange(_shownSeconds, seconds) != seconds)
        _timer->SetText(seconds < 0 ? "" : FormatText(REGULAR_TIME_FORMAT, seconds / 60, seconds % 60));
    if (seconds < 0) return;
    _timer->SetEnabled(!Contains(player->Position()));  // he has just been served, and it would hang before his nose

    constexpr float FullSizeDistance = 1200;  // m; nearer by, it would fill the screen
    const Vector3 way = _timer->Object().Position() - player->Position();
    _timer->Object().SetRotation(LookRotation(way));
    _timer->Object().SetLocalScale(Vector3(std::min(Length(way) / FullSizeDistance, 1.0f)));
}

}  // namespace Corvane::Falvora::Battle
