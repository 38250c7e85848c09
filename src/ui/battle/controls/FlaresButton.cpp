#include "ui/battle/controls/FlaresButton.h"

#include "ui/battle/controls/ScreenMirroring.h"
#include "units/aircraft/IInputController.h"

namespace Corvane::Falvora::UI {

void FlaresButton::Describe(Type<FlaresButton>& type) {
    type.Fields<&FlaresButton::_transform>();
}

void FlaresButton::OnStart() {
    if (IsStickOnTheRight()) ReflectOnAnchor(*_transform);
}

void FlaresButton::OnUseConsumable(bool use) {
    IInputController* controls = Controls();
    if (controls && FindConsumable()) controls->SetUseRocketTraps(*this, use);
}

}  // namespace Corvane::Falvora::UI
