#include "ui/menu/progress/ArrivalPanel.h"

#include "engine/input/Input.h"
#include "ui/framework/UiStateManager.h"
#include "ui/framework/popups/UIPopupsManager.h"

namespace Corvane::Falvora::UI {

void ArrivalPanel::Describe(Type<ArrivalPanel>& type) {
    type.Operations<&ArrivalPanel::GoBack>();
}

void ArrivalPanel::GoBack() {
    if (!Shown() || _stateManager->IsSwitching()) return;
    _stateManager->GoBack();
    OnLeft();
}

void ArrivalPanel::OnFrame() {
    if (Shown() && !_popups->AnyActivePopups() && Input::Current().TakeBack()) GoBack();
}

}  // namespace Corvane::Falvora::UI
