/*
 * Fills the card of a currency pack and starts its purchase. SetUp draws the whole card and goes
 * through SetOffer, which also decides what the button buys. Init must come first, since both use
 * the billing service or the view settings.
 */
#include "ui/menu/store/BankOfferElement.h"

#include "data/shop/ShopCurrencyMethods.h"
#include "engine/keeping/Localization.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/menu/store/OfferViews.h"

namespace Corvane::Falvora::UI {

void BankOfferElement::Describe(Type<BankOfferElement>& type) {
    using Self = BankOfferElement;
    type.Fields<&Self::_hitRectTransform, &Self::_redLineRectTransform, &Self::_icon, &Self::_discontCurrencyIcon,
                &Self::_currencyIcon, &Self::_title, &Self::_value, &Self::_discontValue, &Self::_price>();
    type.Operations<&Self::OnClickBuy>();
}

void BankOfferElement::Init(PlayerProfile& playerProfile, IBilling& billing, ShopViewSettings& shopViewSettings) {
    _player = &playerProfile;
    _billing = &billing;
    _shopViewSettings = &shopViewSettings;
}

void BankOfferElement::SetUp(std::shared_ptr<const InAppOffer> offer, ShopCurrency currency) {
    // Has to come first: the lines below read the stored offer, and the parameter is empty after
    // the move.
    SetOffer(std::move(offer));
    const ShopViewSettings& view = *_shopViewSettings;
    bool isHard = currency == ShopCurrency::Hard;
    _hitRectTransform->Object().SetActive(_offer->IsHit);
    _title->SetText(ToUpper(Translate(LocalizePrefix + _offer->InappId)));
    _currencyIcon->SetSprite(isHard ? view.HardCurrencySprite : view.SoftCurrencySprite);
    _discontCurrencyIcon->SetSprite(isHard ? view.HardCurrencySpriteGray : view.SoftCurrencySpriteGray);
    _icon->SetSprite(view.GetOfferIcon(_offer->InappId));
    // This object holds the struck-out value, so for soft currency the half amount set below stays
    // hidden.
    _redLineRectTransform->Object().SetActive(isHard);
    // Half of what the pack gives, shown as the old amount beside the full one: a pack of 200
    // shows 100 struck out and 200 as its count.
    _value->SetText(ShopCurrencyMethods::ToCurrencyString(_offer->Value / 2));
    SetCount(ShopCurrencyMethods::ToCurrencyString(_offer->Value));
}

void BankOfferElement::SetOffer(std::shared_ptr<const InAppOffer> offer) {
    _offer = std::move(offer);
    SetPrice(OfferViews::Price(*_offer, *_billing));
}

// SetOffer writes this text too, so a caller with a price of its own must set it after the offer.
void BankOfferElement::SetPrice(const std::string& price) {
    _price->SetText(price);
}

void BankOfferElement::SetCount(const std::string& count) {
    _discontValue->SetText(count);
}

void BankOfferElement::OnClickBuy() {
    // Without an offer a press does nothing.
    if (_offer) _billing->Buy(*_offer, _player->Id());
}

}  // namespace Corvane::Falvora::UI
