/*
 * Draws a chest's card and keeps its count of owned chests up to date. Setup fills in what stays
 * fixed for the kind, while OnFrame counts the player's chests and switches between the buy and
 * open buttons. A press goes to the tab that set the card up. Init must come before Setup, which
 * reads the chest table and the view settings.
 */
#include "ui/menu/store/BankChestOfferElement.h"

#include <algorithm>

#include "data/shop/ShopCurrencyMethods.h"
#include "engine/keeping/Localization.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/hangar/ItemLooks.h"
#include "ui/menu/store/BankChestsTab.h"

namespace Corvane::Falvora::UI {

/// The better the chest, the nobler its light.
static Color GlowOf(int dropRate) {
    static constexpr Color Glows[] = {
        {0.56f, 0.77f, 1, 0.5f}, {0.4f, 0.9f, 0.75f, 0.6f}, {1, 0.72f, 0.3f, 0.8f}, {0.8f, 0.5f, 1, 1}};
    // Rates outside the table take its nearest end: with four colours, -1 gives the first and 7
    // the last.
    return Glows[std::clamp(dropRate, 0, int(std::size(Glows)) - 1)];
}

void BankChestOfferElement::Describe(Type<BankChestOfferElement>& type) {
    using Self = BankChestOfferElement;
    type.Fields<&Self::_chestBackground, &Self::_chestIcon, &Self::_chestCrrencyImage, &Self::_chestNameText,
                &Self::_chestCrrencyCostText, &Self::_chectCountText, &Self::_buttonBuy, &Self::_buttonOpen>();
    type.Operations<&Self::OnClickButton>();
}

void BankChestOfferElement::Init(ChestsTable& chestsTable, ShopViewSettings& viewSettings, PlayerProfile& profile) {
    _chestsTable = &chestsTable;
    _viewSettings = &viewSettings;
    _profile = &profile;
}

void BankChestOfferElement::Setup(BankChestsTab& chestsTab, std::shared_ptr<const ChestTemplate> chestTemplate,
                                  const ShopOffer& shopOffer) {
    _bankChestsTab = &chestsTab;
    // No real count is -1, so the next frame redraws the text and buttons even if the new kind has
    // the same count as the old one.
    _shownCount = -1;
    _currentChestTemplate = std::move(chestTemplate);
    const Chest& chest = _chestsTable->GetChest(_currentChestTemplate->Key);
    _chestBackground->SetColor(GlowOf(int(_currentChestTemplate->DropRate)));
    _chestIcon->SetSprite(_viewSettings->GetChestsIcon(chest.Name()));
    _chestNameText->SetText(ToUpper(chest.LocalizedName()));
    ItemLooks::ShowCurrency(*_chestCrrencyImage, shopOffer.Currency, *_viewSettings);
    _chestCrrencyCostText->SetText(ShopCurrencyMethods::ToCurrencyString(shopOffer.Price));
}

void BankChestOfferElement::OnFrame() {
    // Until Setup there is no kind to count.
    if (!_currentChestTemplate) return;
    int count = int(std::ranges::count(_profile->UnlimitedChests(), _currentChestTemplate->Key, &ChestProfile::Id));
    // Stores the new count and compares the old one, so text and buttons are touched only on a
    // change. Going from 2 to 3, the exchange returns 2 and the card is redrawn; in the next frame
    // it returns 3 and the method stops here.
    if (std::exchange(_shownCount, count) == count) return;
    _chectCountText->SetText(
        FormatText(Translate("UiChestYouHave"), "<color=orange>" + std::to_string(count) + "</color>"));
    // Exactly one of the two buttons is active: buying is offered only when he has none of this
    // kind.
    _buttonBuy->SetActive(count == 0);
    _buttonOpen->SetActive(count > 0);
}

void BankChestOfferElement::OnClickButton() {
    if (_bankChestsTab) _bankChestsTab->OnTryOpen(*this);
}

}  // namespace Corvane::Falvora::UI
