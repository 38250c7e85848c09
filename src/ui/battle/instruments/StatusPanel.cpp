#include "ui/battle/instruments/StatusPanel.h"

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/battle/controls/ScreenMirroring.h"

namespace Corvane::Falvora::UI {

void StatusPanel::Describe(Type<StatusPanel>& type) {
    using Self = StatusPanel;
    type.Fields<&Self::_aircraftIcon, &Self::_aircraftHP>();
}

void StatusPanel::OnCreate() {
    Base::OnCreate();
    _defaultColor = _aircraftIcon->GetColor();
    if (IsStickOnTheRight()) MoveToLowerLeft(Rect::Of(Object()), 100);
}

void StatusPanel::Follow(Unit& player) {
    const float health = player.Data()->Status().CurrentHealthPercent();
    const Color color = Lerp(Color{1, 0, 0, 1}, _defaultColor, health);
    _aircraftHP->SetText(std::to_string(std::lround(health * 100)) + '%');
    _aircraftHP->SetColor(color);
    _aircraftIcon->SetColor(color);
}

}  // namespace Corvane::Falvora::UI
