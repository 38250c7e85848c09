#pragma once

#include "data/profile/PlayerProfile.h"
#include "data/shop/IBilling.h"
#include "ui/framework/ShopViewSettings.h"

namespace Corvane::Falvora::UI {

/// The card of a pack of some currency.
class BankOfferElement : public Component {
public:
    static constexpr const char* LocalizePrefix = "Offers/";
    static void Describe(Type<BankOfferElement>& type);
    void Init(PlayerProfile& playerProfile, IBilling& billing, ShopViewSettings& shopViewSettings);

    void SetUp(std::shared_ptr<const InAppOffer> offer, ShopCurrency currency);
    /// What its button buys, with the store's price.
    void SetOffer(std::shared_ptr<const InAppOffer> offer);
    void SetPrice(const std::string& price);
    void SetCount(const std::string& count);
    void OnClickBuy();

    std::shared_ptr<const Model::ShopOffer> ShopOffer;  // if it sells for game currency

private:
    Ref<Rect> _hitRectTransform;
    Ref<Rect> _redLineRectTransform;  // holds the value, which is struck out
    Ref<Image> _icon, _discontCurrencyIcon, _currencyIcon;
    Ref<Text> _title, _value, _discontValue, _price;

    std::shared_ptr<const InAppOffer> _offer;
    PlayerProfile* _player = nullptr;
    IBilling* _billing = nullptr;
    ShopViewSettings* _shopViewSettings = nullptr;
};

}  // namespace Corvane::Falvora::UI
