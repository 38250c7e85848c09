/*
 * Declares a card that gets its services once and its offer as often as the owner likes. SetOffer
 * replaces the offer, the countdown's end and the callback together, so the three belong to one
 * offer.
 */
#pragma once

#include "services/analytics/AnalyticsService.h"
#include "ui/framework/ShopViewSettings.h"
#include "ui/framework/UiStateManager.h"
#include "ui/menu/store/OfferViews.h"

namespace Corvane::Falvora::UI {

/// A special offer's small card on the hub. It leads to that offer in the bank.
class OfferWidget : public Component {
public:
    static void Describe(Type<OfferWidget>& type);
    void Init(UiStateManager& uiManager, IBilling& billing, ShopViewSettings& shopView, TablesManager& tableManager,
              AnalyticsService& analytics);

    void SetOffer(std::shared_ptr<SpecialOffer> specialOffer, const Reward& userReward, Callback<> onOfferExpired);
    void ButtonClick();

    void OnFrame() override;

private:
    Ref<Image> _icon;
    Ref<Text> _nameText, _timer, _discount;
    Ref<SceneObject> _discountContainer;

    // Null until the first SetOffer; until then OnFrame and ButtonClick do nothing.
    std::shared_ptr<SpecialOffer> _specialOffer;
    OfferViews::Countdown _countdown;
    Callback<> _onOfferExpired;

    // Not owned: what Init gets must outlive the card. SetOffer uses these pointers unchecked.
    UiStateManager* _uiManager = nullptr;
    IBilling* _billing = nullptr;
    ShopViewSettings* _shopView = nullptr;
    TablesManager* _tableManager = nullptr;
    AnalyticsService* _analytics = nullptr;
};

}  // namespace Corvane::Falvora::UI
