#pragma once

#include "engine/ui/Tween.h"
#include "presentation/hangar/HangarController.h"
#include "services/offers/IOfferInfoPanel.h"
#include "services/offers/OfferService.h"
#include "ui/menu/store/CirclesWidget.h"
#include "ui/menu/store/OfferViews.h"
#include "ui/menu/store/UIOfferItem.h"

namespace Corvane::Falvora::UI {

class WeaponStatsWidget;

/// One special offer in detail: its rewards, a closer look at the chosen one, its price and the time that is left.
/// Opened from a card, it leafs through the offers of that card's list; as an announcement it shows one alone.
class OfferInfoPanel : public UiPanelBehaviour, public IOfferInfoPanel {
public:
    using Base = UiPanelBehaviour;
    static void Describe(Type<OfferInfoPanel>& type);
    void Init(IBilling& billing, ShopViewSettings& shopView, TablesManager& manager, OfferService& offerService,
              PlayerProfile& profile, HangarController& hangarController, AnalyticsService& analytics);

    /// Among the offers that the predicate accepts, in the order of that type.
    void SetupElement(const std::shared_ptr<SpecialOffer>& offer, const OfferPredicate& predicate, OfferType type);
    void SetupElementPopup(const std::shared_ptr<SpecialOffer>& offer) override;
    /// One announcement in a visit to the menu, and none over an offer that the player is reading.
    bool PopupIsShown() const override { return _popupIsShown || Shown(); }

    void SetPopupIsShown(bool isShown) { _popupIsShown = isShown; }
    /// Only takes it for the current offer; the panel isn't filled.
    void SetupPopupOffer(std::shared_ptr<SpecialOffer> offer);
    void OpenElementInfo(UIOfferItem& item);
    void OnPurchase();
    void Close();
    void ScrollLeft() { StartRoutine(MoveOfferItem(true)); }
    void ScrollRight() { StartRoutine(MoveOfferItem(false)); }
    void CircleClicked(int index);

    void Show(bool animated) override;
    void Hide(bool animated) override;
    void OnFrame() override;
    void OnDisable() override;

private:
    void SetupElement(std::shared_ptr<SpecialOffer> offer);
    void SetupPrice();
    void SetupElementInfo(const std::shared_ptr<Reward>& reward);
    void SetupPicture(const std::shared_ptr<Reward>& reward);
    void SelectIndex(int index);
    Routine MoveOfferItem(bool right);
    void Slide(float from, float to);
    void PlaceCard(float x);
    void SetSliding(bool isSliding);
    void OnPurchaseEnded(const std::string& inappId);

    Ref<Image> _offerImage;
    Ref<SceneObject> _offerImage3D;
    Ref<WeaponStatsWidget> _weaponStats;
    Ref<Rect> _rectTransform;  // of the closer look
    Ref<Text> _timer, _price, _oldPrice, _title, _resourceName, _resourceHint;
    Ref<SceneObject> _itemsContainer, _originalPriceContainer;
    Ref<UIOfferItem> _offerItem;
    Ref<CirclesWidget> _circlesWidget;
    Ref<Rect> _offerItemRectTransform;  // the card that slides; at rest its x is 0
    Ref<Button> _buttonLeft, _buttonRight;

    std::shared_ptr<SpecialOffer> _offer;  // none: there is nothing to show, and it leaves
    BillingExtensions::OfferRef _inappOffer;
    std::vector<Ref<UIOfferItem>> elements;
    SpecialOfferList _offers;
    int _currentIndex = -1;
    bool _popupIsShown = false;
    OfferViews::Countdown _countdown;
    OfferViews::StoreWatch _store;
    Tween _tweener;

    IBilling* _billing = nullptr;
    ShopViewSettings* _shopView = nullptr;
    TablesManager* _manager = nullptr;
    OfferService* _offerService = nullptr;
    PlayerProfile* _profile = nullptr;
    HangarController* _hangarController = nullptr;
    AnalyticsService* _analytics = nullptr;
};

}  // namespace Corvane::Falvora::UI
