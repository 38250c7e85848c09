#pragma once

#include "engine/ui/Sprite.h"
#include "ui/battle/instruments/PlayerPanel.h"

namespace Corvane::Falvora {
inline namespace Battle {
class AreaOfEffect;
class AreasOfEffectHolder;
class MapCenter;
class ProjectileAggregator;
class TargetsManager;
}  // namespace Battle
inline namespace UI {
class UiCustomElement;
}  // namespace UI
}  // namespace Corvane::Falvora

namespace Corvane::Falvora::UI {

/// The round map around the player, with his heading up: targets, the missiles that concern him, places to rearm,
/// motherships and the border. Its rim lies at half the range of his radar. When all is within that, it zooms in, and
/// the farther ones stay on the rim.
class RadarPanel : public PlayerPanel {
public:
    using Base = PlayerPanel;
    /// Only the high ones keep it from zooming in.
    enum class RadarPriority { High = 0, Low = 1 };
    /// Beyond the rim a mark is cut off, or stays on it.
    enum class BehaviourType { Default = 0, AlwaysShow = 1 };

    /// One mark.
    struct RadarObject {
        Ref<SceneObject> Transform;  // what it stands for
        Ref<Graphic> Mark = {};
        RadarPanel::RadarPriority Priority = RadarPriority::High;
        BehaviourType Behaviour = BehaviourType::Default;
        bool FreezeRotation = false;
        Ref<Units::Radar> Radar = {};  // with one, it shows only while that is seen
    };

    static void Describe(Type<RadarPanel>& type);
    void Init(TargetsManager& targetsManager, AreasOfEffectHolder& areasHolder, MapCenter* mapCenter,
              ProjectileAggregator& projectiles);

    void AddTarget(Target& target);
    void RemoveTarget(Target& target);
    void AddRecoveryZone(AreaOfEffect& area);
    void RemoveRecoveryZone(AreaOfEffect& area);
    void TryAddAsMothership(Unit& unit);
    void AddMothership(Unit& unit);
    void RemoveMothership(Unit& unit);
    void AddProjectile(Projectile& projectile);
    void RemoveProjectile(Projectile& projectile);
    void OnProjectileTargetUpdate(Projectile& projectile, Target* old, Target* current);

    void AddMark(RadarObject object, const SpriteRef& sprite, const Color& color);
    void RemoveMark(const SceneObject& transform);
    /// None if it has no mark.
    const RadarObject* FindRadarObjectOf(const SceneObject& transform) const;

    /// Of the player's radar, in metres.
    float RadarRange() const;
    /// Of the disc, on the canvas.
    float RadarSizeX() const;
    float RadarSizeY() const { return RadarSizeX(); }
    static Vector2 GetPositionInsideRadarRange(Vector2 position, float range) { return ClampLength(position, range); }
    float GetMaximumTargetDistance(RadarPriority priority) const;

    void OnStart() override;

protected:
    void Follow(Unit& player) override;

private:
    void OnPlayerUpdated(Unit*, Unit&) { MarkAll(); }
    void MarkAll();
    bool IsPlayer(const Target* target) const;
    bool IsFriendly(int team) const { return team < 0 || team == Player()->TeamId(); }

    void UpdateTargetsPosition(const SceneObject& player);
    void UpdateZoom();
    void ChangeBorderCircleSizeDelta();
    void UpdateHealthbar(Unit& player);

    Ref<Rect> _radarObjectRectTransform;  // holds the marks
    Ref<Rect> _radarRectTransform;        // the disc
    Ref<SceneObject> _radarRotationRoot;
    Ref<Image> _radarObject;  // copied for each mark
    SpriteRef _recoveryZoneSprite, _projectileSprite, _playersSprite, _staticSprite, _mothershipSprite;
    Ref<Text> _radarZoomText, _healthText;
    Ref<UiCustomElement> _customElements;
    Ref<CircleGraphic> _circle;  // the border of the battle area
    float _targetOffset = 10;    // from the rim to aircraft that are beyond it
    int _radarZoomCount = 3;     // one more than the strongest zoom

    TargetsManager* _targetsManager = nullptr;
    AreasOfEffectHolder* _areasHolder = nullptr;
    MapCenter* _mapCenter = nullptr;  // none: no border
    ProjectileAggregator* _projectileAggregator = nullptr;
    std::vector<RadarObject> _targetsList;
    std::string _decimalMark;
    float _radarZoom = 1, _radarZoomRef = 0;
    float _oldRadarZoom = 1;  // for which the border is drawn
};

}  // namespace Corvane::Falvora::UI
