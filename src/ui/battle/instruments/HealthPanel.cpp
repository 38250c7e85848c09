/*
 * Keeps the health bar at the current value and lets a red bar sink after it when health is lost.
 * Follow compares the new value with the cached one and starts MoveHealthBar on a loss; that
 * routine reads _cachedHP afresh in each frame.
 */
#include "ui/battle/instruments/HealthPanel.h"

#include "engine/scene/Time.h"
#include "engine/ui/Image.h"

namespace Corvane::Falvora::UI {

void HealthPanel::Describe(Type<HealthPanel>& type) {
    using Self = HealthPanel;
    type.Fields<&Self::_aircraftHealth, &Self::_aircraftHealthRed>();
}

void HealthPanel::Follow(Unit& player) {
    const float before = std::exchange(_cachedHP, player.Data()->Status().CurrentHealthPercent());
    if (_cachedHP > before) {
        SetupHPBar();
    } else if (_cachedHP < before) {
        _aircraftHealth->SetFillAmount(_cachedHP);
        // One routine serves several hits: after a fall from 1 to 0.7, a further one to 0.5 only
        // lowers its goal.
        if (!_isMoving) _coroutineRunner->StartLocalCoroutine(MoveHealthBar(this, before));
    }
}

void HealthPanel::SetupHPBar() {
    _aircraftHealth->SetFillAmount(_cachedHP);
    _aircraftHealthRed->Object().SetActive(false);
}

/// It belongs to the scene, and so comes to its end also while the panel is hidden.
Routine HealthPanel::MoveHealthBar(Ref<HealthPanel> panel, float from) {
    constexpr float Unseen = 0.001f;  // the easing never quite arrives
    panel->_isMoving = true;
    panel->_aircraftHealthRed->Object().SetActive(true);
    // A repair that lifts the health to the red bar or above also ends the loop.
    for (float shown = from, speed = 0; shown > panel->_cachedHP + Unseen;) {
        shown = SmoothDamp(shown, panel->_cachedHP, speed, VALUE_CHANGE_SPEED, Time::Delta());
        panel->_aircraftHealthRed->SetFillAmount(shown);
        co_await NextFrame();
        // The panel may be gone after the wait, so this has to come before its fields are touched
        // again.
        if (!panel) co_return;
    }
    panel->SetupHPBar();
    // Without this, later hits would start no red bar.
    panel->_isMoving = false;
}

}  // namespace Corvane::Falvora::UI
