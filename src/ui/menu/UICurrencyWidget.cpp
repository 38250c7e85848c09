#include "ui/menu/UICurrencyWidget.h"

#include "data/shop/ShopCurrencyMethods.h"
#include "engine/base/Log.h"
#include "engine/ui/Text.h"
#include "ui/menu/rewards/ChestPanel.h"
#include "ui/menu/store/IBankPanel.h"

namespace Corvane::Falvora::UI {

void UICurrencyWidget::Describe(Type<UICurrencyWidget>& type) {
    type.Fields<&UICurrencyWidget::currencyType, &UICurrencyWidget::currencyText>();
    type.Operations<&UICurrencyWidget::MoveToCurrency>();
}

void UICurrencyWidget::Init(PlayerProfile& playerProfile, UiStateManager& stateManager) {
    _playerProfile = &playerProfile;
    _uiStateManager = &stateManager;
}

void UICurrencyWidget::MoveToCurrency() {
    IBankPanel::Open(*_uiStateManager, currencyType);
}

void UICurrencyWidget::OnStart() {
    currencyText->SetColor(ShopCurrencyMethods::GetColor(currencyType));
}

int UICurrencyWidget::Balance() const {
    switch (currencyType) {
        case ShopCurrency::Soft:
            return _playerProfile->Soft();
        case ShopCurrency::Hard:
            return _playerProfile->Hard();
        default:
            Log::Error("Unknown Currency: " + EnumToText(currencyType));
            return 0;
    }
}

/// The balance must not give the prize away.
bool UICurrencyWidget::IsChestOpening() const {
    if (_uiStateManager->CurrentState() != UiPanel::Chest) return false;
    auto* chestPanel = _uiStateManager->GetPanel<ChestPanel>(UiPanel::Chest);
    return chestPanel && chestPanel->RouletteSpin();
}

void UICurrencyWidget::OnFrame() {
    if (IsChestOpening()) return;
    int value = Balance();
    if (value == _displayValue) return;
    _displayValue = value;
    currencyText->SetText(value == 0 ? "0" : ShopCurrencyMethods::ToCurrencyString(value));  // which calls 0 free
}

}  // namespace Corvane::Falvora::UI
