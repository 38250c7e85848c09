/*
 * Places arrows along a spline, then in each frame activates those in sight and, at a fixed
 * interval, flashes the next active one. CreateArrows fills the list in route order, which both
 * the choice of the visible run and the order of the flashes rely on. The clock stands still while
 * there is no player or no arrow in sight.
 */
#include "tutorial/map/TutorialArrowSystem.h"

#include "core/scene/SceneObjectUtils.h"
#include "engine/anim/SplinePath.h"
#include "engine/base/Log.h"
#include "engine/scene/Time.h"
#include "units/Unit.h"

namespace Corvane::Falvora::Tutorial {

void TutorialArrowSystem::Describe(Type<TutorialArrowSystem>& type) {
    using Self = TutorialArrowSystem;
    type.Fields<&Self::_spline, &Self::_arrowTemplate, &Self::_splineInterval, &Self::_minDistance>();
    type.Fields<&Self::_maxVisibleDistance, &Self::_minVisisbleDistance, &Self::_animationInterval>();
}

void TutorialArrowSystem::CreateArrows() {
    for (auto& arrow : _arrows) arrow->Object().Destroy();
    _arrows.clear();
    // With an interval of 0 the loop below would never end.
    if (_splineInterval <= 0) throw ArgumentError("_splineInterval must be above 0");
    for (float t = 0; t < 1; t += _splineInterval) {
        const Vector3 point = _spline->PointAt(t);
        // Measured from the last arrow kept, not the last point tried: on a straight stretch with
        // points 40 m apart and a minimum of 100 m, arrows stand at 0, 120 and 240 m.
        if (!_arrows.empty() && Distance(point, _arrows.back()->Object().Position()) < _minDistance) continue;
        SceneObject& arrow = SceneObjectUtils::CreateElement(Object(), _arrowTemplate->Object());
        arrow.SetPose(point, LookRotation(_spline->DirectionAt(t)));
        arrow.SetActive(false);
        _arrows.push_back(arrow.Get<TutorialArrow>());
    }
}

void TutorialArrowSystem::OnFrame() {
    const Unit* player = _battleUnitsHolder->Player();
    if (!player || !ShowArrowsAhead(player->Object())) return;
    _animationTime += Time::UnscaledDelta();
    if (_animationTime < _animationInterval) return;
    // Subtracting keeps the remainder: 0.25 s at an interval of 0.2 s leaves 0.05 s towards the
    // next flash.
    _animationTime -= _animationInterval;
    FlashNextArrow();
}

bool TutorialArrowSystem::IsInSight(const TutorialArrow& arrow, const SceneObject& player) const {
    const Vector3 way = arrow.Object().Position() - player.Position();
    const float distance = Length(way);
    return distance <= _maxVisibleDistance && distance >= _minVisisbleDistance && Dot(player.Forward(), way) > 0;
}

/// Only the first unbroken run: where the route comes back into sight, it would mislead him.
bool TutorialArrowSystem::ShowArrowsAhead(const SceneObject& player) {
    bool hasBegun = false, hasEnded = false;
    for (auto& arrow : _arrows) {
        const bool isShown = !hasEnded && IsInSight(*arrow, player);
        // For arrows whose sight is no, yes, yes, no, yes, only the second and third are shown;
        // once set, hasEnded stays set for the rest of the pass.
        hasEnded = hasBegun && !isShown;
        hasBegun = hasBegun || isShown;
        SceneObjectUtils::SetActiveFast(&arrow->Object(), isShown);
    }
    return hasBegun;
}

void TutorialArrowSystem::FlashNextArrow() {
    // Starts behind the arrow flashed last and wraps round, trying each once, so that a single
    // active arrow is found again. The error is reached only if none is active.
    for (std::size_t tried = 0; tried < _arrows.size(); ++tried) {
        _currentIndex = (_currentIndex + 1) % _arrows.size();
        if (_arrows[_currentIndex]->Object().IsActiveSelf()) return _arrows[_currentIndex]->AnimateBlink();
    }
    Log::Error("Endless cycle detected! Breaking...");
}

}  // namespace Corvane::Falvora::Tutorial
