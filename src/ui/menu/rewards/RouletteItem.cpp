/*
 * Switches a slot's two lights: one marks the passing step, the other fades in on a win.
 */
#include "ui/menu/rewards/RouletteItem.h"

namespace Corvane::Falvora::UI {

void RouletteItem::Describe(Type<RouletteItem>& type) {
    type.Fields<&RouletteItem::_itemSelection, &RouletteItem::_itemShining, &RouletteItem::IsPlane>();
}

void RouletteItem::Clear() {
    Deselect();
    _itemShining->SetAlpha(0);
    _itemShining->Object().SetActive(false);
}

void RouletteItem::Winning() {
    Deselect();
    _itemShining->Object().SetActive(true);
    StartRoutine(Shine());
}

Routine RouletteItem::Shine() {
    constexpr float SHINING_SPEED = 0.05f;  // a frame
    // About 20 frames, well within the three seconds that the wheel waits.
    for (float alpha = 0; alpha < 1; alpha += SHINING_SPEED) {
        _itemShining->SetAlpha(alpha);
        co_await NextFrame();
    }
    // The loop leaves before it sets full brightness.
    _itemShining->SetAlpha(1);
}

}  // namespace Corvane::Falvora::UI
