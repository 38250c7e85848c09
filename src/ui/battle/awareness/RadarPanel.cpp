#include "ui/battle/awareness/RadarPanel.h"

#include "battle/MapCenter.h"
#include "battle/TargetsManager.h"
#include "battle/areas/AreaEffects.h"
#include "battle/areas/AreaOfEffect.h"
#include "battle/areas/AreasOfEffectHolder.h"
#include "battle/projectiles/ProjectileAggregator.h"
#include "engine/keeping/Localization.h"
#include "engine/scene/World.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/battle/awareness/UiCustomElement.h"
#include "units/aircraft/Radar.h"
#include "units/targets/Target.h"

namespace Corvane::Falvora::UI {

namespace {

constexpr Color Green{0, 1, 0}, Red{1, 0, 0}, Yellow{1, 0.92f, 0.016f}, Grey{0.75f, 0.75f, 0.75f};

bool RestoresAmmo(const AreaOfEffect& area) {
    return std::ranges::any_of(area.Effects(),
                               [](auto& effect) { return dynamic_cast<RestoreAmmoEffect*>(effect.Get()) != nullptr; });
}

float HeadingOf(const SceneObject& object) {
    const Vector3 forward = object.Forward();
    return std::atan2(forward.x, forward.z);
}

}  // namespace

void RadarPanel::Describe(Type<RadarPanel>& type) {
    using Self = RadarPanel;
    type.Fields<&Self::_radarObjectRectTransform, &Self::_radarRectTransform, &Self::_radarRotationRoot,
                &Self::_radarObject, &Self::_recoveryZoneSprite, &Self::_projectileSprite, &Self::_playersSprite,
                &Self::_staticSprite, &Self::_mothershipSprite, &Self::_radarZoomText, &Self::_healthText,
                &Self::_customElements, &Self::_circle, &Self::_targetOffset, &Self::_radarZoomCount>();
}

void RadarPanel::Init(TargetsManager& targetsManager, AreasOfEffectHolder& areasHolder, MapCenter* mapCenter,
                      ProjectileAggregator& projectiles) {
    _targetsManager = &targetsManager;
    _areasHolder = &areasHolder;
    _mapCenter = mapCenter;
    _projectileAggregator = &projectiles;
}

void RadarPanel::OnStart() {
    _targetsManager->OnTargetAdded.Subscribe(this, &RadarPanel::AddTarget);
    _targetsManager->OnTargetRemoved.Subscribe(this, &RadarPanel::RemoveTarget);
    _areasHolder->OnAreaAdded.Subscribe(this, &RadarPanel::AddRecoveryZone);
    _areasHolder->OnAreaRemoved.Subscribe(this, &RadarPanel::RemoveRecoveryZone);
    _unitsHolder->OnUnitAdded.Subscribe(this, &RadarPanel::TryAddAsMothership);
    _unitsHolder->OnPlayerUpdated.Subscribe(this, &RadarPanel::OnPlayerUpdated);
    _projectileAggregator->OnProjectileRegistered.Subscribe(this, &RadarPanel::AddProjectile);
    _projectileAggregator->OnProjectileRemoved.Subscribe(this, &RadarPanel::RemoveProjectile);
    _projectileAggregator->OnProjectileTargetUpdated.Subscribe(this, &RadarPanel::OnProjectileTargetUpdate);
    _decimalMark = Translate("Hud/DecimalMark");
    _circle->SetEnabled(_mapCenter != nullptr);
    MarkAll();
}

// ---- what is marked ----

/// Anew for each of the player's aircraft: between two of them nothing tells friend from foe.
void RadarPanel::MarkAll() {
    for (const RadarObject& object : _targetsList)
        if (object.Mark != _circle) object.Mark->Object().Destroy();
    _targetsList.clear();
    if (!Player()) return;

    for (const auto& target : _targetsManager->AllTargets()) AddTarget(*target);
    for (const auto& area : _areasHolder->AllAreas()) AddRecoveryZone(*area);
    for (const auto& unit : _unitsHolder->GetUnits())
        if (unit) TryAddAsMothership(*unit);
    if (_mapCenter) _targetsList.push_back({.Transform = &_mapCenter->Object(), .Mark = _circle});
    ChangeBorderCircleSizeDelta();
}

void RadarPanel::AddTarget(Target& target) {
    const Unit* unit = target.Unit();
    if (!Player() || target.LocalPlayer() || (unit && unit->StructureData()) || FindRadarObjectOf(target.Object()))
        return;

    const bool standsStill = target.Type() == TargetType::Structure || target.Type() == TargetType::Static;
    const UiCustomElementColorPreset& preset = _customElements->Preset();
    AddMark({.Transform = &target.Object(), .Radar = unit ? unit->Parts().Radar : nullptr},
            standsStill ? _staticSprite : _playersSprite,
            unit && target.IsAllyTo(*Player()) ? preset.AllyColor : preset.DangerColor);
}

/// A mothership keeps its mark when its guns shield it again.
void RadarPanel::RemoveTarget(Target& target) {
    if (!target.Unit() || !target.Unit()->MothershipData()) RemoveMark(target.Object());
}

void RadarPanel::AddRecoveryZone(AreaOfEffect& area) {
    if (!Player() || area.IsMothershipArea() || !RestoresAmmo(area)) return;
    const bool isFriendly = IsFriendly(area.TeamId());
    AddMark({.Transform = &area.Object(),
             .Behaviour = isFriendly ? BehaviourType::AlwaysShow : BehaviourType::Default,
             .FreezeRotation = true},
            _recoveryZoneSprite, isFriendly ? Green : Red);
}

void RadarPanel::RemoveRecoveryZone(AreaOfEffect& area) {
    if (!area.IsMothershipArea()) RemoveMark(area.Object());
}

void RadarPanel::TryAddAsMothership(Unit& unit) {
    if (Player() && unit.MothershipData() && !unit.Data()->Status().IsDead) AddMothership(unit);
}

/// In the place of the mark that it has as a target.
void RadarPanel::AddMothership(Unit& unit) {
    RemoveMothership(unit);
    AddMark({.Transform = &unit.Object(), .Behaviour = BehaviourType::AlwaysShow, .FreezeRotation = true},
            _mothershipSprite, IsFriendly(unit.TeamId()) ? Green : Red);
    unit.EventsManager().OnDie.Subscribe(this, &RadarPanel::RemoveMothership);
}

void RadarPanel::RemoveMothership(Unit& unit) {
    RemoveMark(unit.Object());
    unit.EventsManager().OnDie.Unsubscribe(this, &RadarPanel::RemoveMothership);
}

bool RadarPanel::IsPlayer(const Target* target) const {
    return target && Player() && target->Unit() == Player();
}

void RadarPanel::AddProjectile(Projectile& projectile) {
    const bool isThreat = IsPlayer(projectile.Target());
    const bool isOwn = Player() && projectile.Owner() == Player();
    if ((!isThreat && !isOwn) || FindRadarObjectOf(projectile.Object())) return;
    AddMark({.Transform = &projectile.Object(), .Priority = RadarPriority::Low}, _projectileSprite,
            isThreat ? Red : Grey);
}

void RadarPanel::RemoveProjectile(Projectile& projectile) {
    RemoveMark(projectile.Object());
}

void RadarPanel::OnProjectileTargetUpdate(Projectile& projectile, Target* old, Target* current) {
    if (IsPlayer(current)) {
        AddProjectile(projectile);
    } else if (IsPlayer(old)) {
        RemoveProjectile(projectile);
    }
}

void RadarPanel::AddMark(RadarObject object, const SpriteRef& sprite, const Color& color) {
    auto& image =
        GetWorld().Instantiate<Image>(_radarObject->Object(), {.parent = &_radarObjectRectTransform->Object()});
    image.SetMaskable(object.Behaviour != BehaviourType::AlwaysShow);
    image.SetSprite(sprite);
    image.SetColor(color);
    image.Object().SetActive(true);
    object.Mark = &image;
    _targetsList.push_back(object);
}

void RadarPanel::RemoveMark(const SceneObject& transform) {
    const RadarObject* object = FindRadarObjectOf(transform);
    if (!object || !object->Mark) return;
    object->Mark->Object().Destroy();
    _targetsList.erase(_targetsList.begin() + (object - _targetsList.data()));
}

const RadarPanel::RadarObject* RadarPanel::FindRadarObjectOf(const SceneObject& transform) const {
    for (const RadarObject& object : _targetsList)
        if (object.Transform.Get() == &transform) return &object;
    return nullptr;
}

// ---- every frame ----

float RadarPanel::RadarRange() const {
    return float(std::max(Player()->AircraftData()->Profile()->RadarRange(), 1));
}

float RadarPanel::RadarSizeX() const {
    return _radarRectTransform->Width();
}

void RadarPanel::Follow(Unit& player) {
    UpdateTargetsPosition(player.Object());
    if (!player.Data()->Status().IsDead) UpdateZoom();
    UpdateHealthbar(player);

    const long tenths = std::lround(_radarZoom * 10);
    _radarZoomText->SetText('X' + std::to_string(tenths / 10) + _decimalMark + std::to_string(tenths % 10));
}

void RadarPanel::UpdateTargetsPosition(const SceneObject& player) {
    const float heading = HeadingOf(player), rim = RadarSizeX() / 2;
    const float unitsPerMetre = 2 * rim * _radarZoom / RadarRange();
    _radarRotationRoot->SetLocalRotation(glm::angleAxis(heading, Axis::Forward));

    for (const RadarObject& object : _targetsList) {
        const bool isSeen = object.Transform && (!object.Radar || object.Radar->IsVisible);
        if (object.Mark != _circle) object.Mark->SetAlpha(isSeen ? 1 : 0);
        if (!isSeen) continue;

        const Vector3 way = object.Transform->Position() - player.Position();
        Vector2 offset = Vector2(way.x, way.z) * unitsPerMetre;
        if (object.Radar && Length(offset) > rim) offset = Normalize(offset) * (rim - _targetOffset);
        if (object.Behaviour == BehaviourType::AlwaysShow) offset = GetPositionInsideRadarRange(offset, rim);
        object.Mark->GetRect().SetAnchoredPosition(offset);
        const float turn = object.FreezeRotation ? heading : HeadingOf(*object.Transform);
        object.Mark->Object().SetLocalRotation(glm::angleAxis(-turn, Axis::Forward));
    }
}

float RadarPanel::GetMaximumTargetDistance(RadarPriority priority) const {
    const Vector3 player = Player()->Object().Position();
    float farthest = 0;
    for (const RadarObject& object : _targetsList)
        if (object.Priority == priority && object.Transform)
            farthest = std::max(farthest, Distance(player, object.Transform->Position()));
    return farthest;
}

void RadarPanel::UpdateZoom() {
    constexpr float SmoothTime = 0.5f, BorderStep = 0.1f;
    const float farthest = GetMaximumTargetDistance(RadarPriority::High);
    int level = std::max(_radarZoomCount - 1, 1);
    while (level > 1 && farthest >= RadarRange() / float(level)) level--;

    _radarZoom = SmoothDamp(_radarZoom, float(level), _radarZoomRef, SmoothTime, Time::Delta());
    if (std::fabs(_oldRadarZoom - _radarZoom) >= BorderStep) ChangeBorderCircleSizeDelta();
}

void RadarPanel::ChangeBorderCircleSizeDelta() {
    _oldRadarZoom = _radarZoom;
    if (!_mapCenter) return;
    _circle->GetRect().SetSizeDelta(_radarRectTransform->Size() *
                                    (_mapCenter->Radius() / (RadarRange() / 2) * _radarZoom));
}

void RadarPanel::UpdateHealthbar(Unit& player) {
    constexpr int Critical = 25, Damaged = 50;  // per cent
    const int health = int(std::lround(player.Data()->Status().CurrentHealthPercent() * 100));
    _healthText->SetText(std::to_string(health));
    _healthText->SetColor(health <= Critical ? Red : health <= Damaged ? Yellow : _customElements->Preset().MainColor);
}

}  // namespace Corvane::Falvora::UI
