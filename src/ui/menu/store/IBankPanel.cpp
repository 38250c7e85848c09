#include "ui/menu/store/IBankPanel.h"

#include "ui/framework/UiStateManager.h"

namespace Corvane::Falvora::UI {

void IBankPanel::Open(UiStateManager& stateManager, ShopCurrency currency) {
    if (!stateManager.HasPanel(UiPanel::Bank)) return;
    stateManager.ChangeState(UiPanel::Bank);
    if (auto* bank = stateManager.GetPanel<IBankPanel>(UiPanel::Bank)) bank->MoveToCurrency(currency);
}

}  // namespace Corvane::Falvora::UI
