#pragma once

#include "battle/BattleUnitsHolder.h"

namespace Corvane::Falvora {
inline namespace Effects {
class PlayerCamera;
}  // namespace Effects
inline namespace UI {
class DamageMarker;
}  // namespace UI
}  // namespace Corvane::Falvora

namespace Corvane::Falvora::UI {

/// Shows around the sight from where the player is hit.
class DamageCompass : public Component {
public:
    static constexpr float MIN_ANGLE_DEGREES = 45;  // hits that are closer share a marker

    static void Describe(Type<DamageCompass>& type);
    void Init(BattleUnitsHolder& unitsHolder, PlayerCamera& playerCamera);

    void OnHit(const HitRef& hit);

    void OnFrame() override { MoveMarkers(); }

private:
    void OnPlayerUpdated(Unit* previous, Unit& current);
    Vector3 DirectionOf(const HitData& hit, const Unit* shooter) const;
    DamageMarker& GetDamageMarker(const Vector3& direction);
    void MoveMarkers();

    Ref<DamageMarker> _markerTemplate;
    Ref<Rect> _compasRect;
    Ref<SceneObject> _rearDamageMarker, _frontDamageMarker;

    BattleUnitsHolder* _unitsHolder = nullptr;
    PlayerCamera* _playerCamera = nullptr;
    std::vector<Ref<DamageMarker>> _markersList;
    float _frontDamageTime = 0, _rearDamageTime = 0;  // until when those two show
};

}  // namespace Corvane::Falvora::UI
