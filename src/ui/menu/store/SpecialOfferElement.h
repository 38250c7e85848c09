#pragma once

#include "services/offers/OfferService.h"
#include "ui/menu/store/OfferViews.h"
#include "ui/menu/store/UIOfferItem.h"

namespace Corvane::Falvora::UI {

/// A special offer's large card in a list: its rewards, its price and the time that is left.
class SpecialOfferElement : public Component {
public:
    static void Describe(Type<SpecialOfferElement>& type);
    void Init(IBilling& billing, ShopViewSettings& shopView, TablesManager& manager, OfferService& offerService,
              PlayerProfile& profile, UiStateManager& uiManager);

    /// Predicate and type are those of its list, through which the details leaf.
    void SetupElement(std::shared_ptr<SpecialOffer> offer, OfferPredicate predicate, OfferType type);
    void UpdateElement();
    void OnPurchase();
    void OpenOfferInfo();

    void OnFrame() override;

private:
    void ShowTiles(const RewardList& rewards);
    void ShowPrice();
    void OnPurchaseEnded(const std::string& inappId);

    Ref<Text> _title, _price, _oldPrice, _discount, _timer;
    Ref<SceneObject> _vip, _arrows, _discountContainer, _originalPriceContainer;
    Ref<Image> _regular;
    Ref<SceneObject> _groupsHolder, _singleGroupLarge, _doubleGroup, _multipleGroup, _multipleGroupContainer;
    Ref<UIOfferItem> _multipleGroupTemplate;

    std::shared_ptr<SpecialOffer> _offer;
    BillingExtensions::OfferRef _inappOffer;
    OfferPredicate _predicate;
    OfferType _offerType = OfferType::Special;
    OfferViews::Countdown _countdown;

    IBilling* _billing = nullptr;
    ShopViewSettings* _shopView = nullptr;
    TablesManager* _manager = nullptr;
    OfferService* _offerService = nullptr;
    PlayerProfile* _profile = nullptr;
    UiStateManager* _uiManager = nullptr;
};

}  // namespace Corvane::Falvora::UI
