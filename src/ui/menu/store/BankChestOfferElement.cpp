#include "ui/menu/store/BankChestOfferElement.h"

#include <algorithm>

#include "data/shop/ShopCurrencyMethods.h"
#include "engine/keeping/Localization.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/hangar/ItemLooks.h"
#include "ui/menu/rewards/ChestPanel.h"

namespace Corvane::Falvora::UI {

void BankChestOfferElement::Describe(Type<BankChestOfferElement>& type) {
    using Self = BankChestOfferElement;
    type.Fields<&Self::_chestIcon, &Self::_chestCrrencyImage, &Self::_chestNameText, &Self::_chestCrrencyCostText,
                &Self::_chectCountText, &Self::_buttonBuy, &Self::_buttonOpen>();
    type.Operations<&Self::OnClickButton>();
}

void BankChestOfferElement::Init(ChestsTable& chestsTable, ShopViewSettings& viewSettings, UiStateManager& stateManager,
                                 PlayerProfile& profile) {
    _chestsTable = &chestsTable;
    _viewSettings = &viewSettings;
    _stateManager = &stateManager;
    _profile = &profile;
}

void BankChestOfferElement::Setup(std::shared_ptr<const ChestTemplate> chestTemplate, const ShopOffer& shopOffer) {
    _currentChestTemplate = std::move(chestTemplate);
    const Chest& chest = _chestsTable->GetChest(_currentChestTemplate->Key);
    _chestIcon->SetSprite(_viewSettings->GetChestsIcon(chest.Name()));
    _chestNameText->SetText(ToUpper(chest.LocalizedName()));
    ItemLooks::ShowCurrency(*_chestCrrencyImage, shopOffer.Currency, *_viewSettings);
    _chestCrrencyCostText->SetText(ShopCurrencyMethods::ToCurrencyString(shopOffer.Price));
}

void BankChestOfferElement::OnFrame() {
    if (!_currentChestTemplate) return;
    int count = int(std::ranges::count(_profile->UnlimitedChests(), _currentChestTemplate->Key, &ChestProfile::Id));
    if (std::exchange(_shownCount, count) == count) return;
    _chectCountText->SetText(
        FormatText(Translate("UiChestYouHave"), "<color=orange>" + std::to_string(count) + "</color>"));
    _buttonBuy->SetActive(count == 0);
    _buttonOpen->SetActive(count > 0);
}

void BankChestOfferElement::OnClickButton() {
    if (_stateManager->IsSwitching()) return;
    _stateManager->ChangeState(UiPanel::Chest);
    _stateManager->GetPanel<ChestPanel>(UiPanel::Chest)
        ->SetChestData(_currentChestTemplate, ChestLimitedType::Unlimited);
}

}  // namespace Corvane::Falvora::UI
