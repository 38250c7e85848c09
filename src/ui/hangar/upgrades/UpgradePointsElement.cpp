#include "ui/hangar/upgrades/UpgradePointsElement.h"

#include "data/shop/ShopCurrencyMethods.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace Corvane::Falvora::UI {

void UpgradePointsElement::Describe(Type<UpgradePointsElement>& type) {
    using Self = UpgradePointsElement;
    type.Fields<&Self::_currencyIcon, &Self::_offerIcon, &Self::_discontValue, &Self::_title>();
}

void UpgradePointsElement::Init(RewardsManager& rewardsManager, IDynamicDataAccessor& server) {
    _rewardsManager = &rewardsManager;
    _itemShop->OnShopPurchase.Subscribe(this, &UpgradePointsElement::OnShopPurchase);
    server.OnError.Subscribe(this, &UpgradePointsElement::OnError);
    _profile->OnUpdated.Subscribe(this, &UpgradePointsElement::OnProfileUpdated);
}

void UpgradePointsElement::SetUpUpgrade(std::shared_ptr<const ShopOffer> offer, const std::string& groupName, int count,
                                        int grade) {
    Count = count;
    SetOffer(std::move(offer));
    _currencyIcon->SetSprite(_viewSettings->GetUpgradePointsCurrencyIcon(groupName));
    _discontValue->SetText(ShopCurrencyMethods::ToCurrencyString(count));
    _offerIcon->SetSprite(_viewSettings->GetUpgradePointsOfferIcon(groupName, grade));
    _offerIcon->SetEnabled(_offerIcon->GetSprite() != nullptr);
    std::string name = groupName == ROCKETS_KEY                           ? "Missile"
                       : groupName == GUNS_KEY || groupName == PLANES_KEY ? groupName
                                                                          : "";
    _title->SetTerm("Offers/" + name + "_" + std::to_string(grade + 1));
}

void UpgradePointsElement::OnOrdered() {
    if (Count == 0) return;
    auto reward = std::make_shared<Reward>(RewardType::UpgradePoints, Count, _offer->ItemKey);
    _order = {_offer->Key, std::move(reward), _profile->UpgradePointsCount(_offer->ItemKey) + Count};
}

void UpgradePointsElement::OnShopPurchase(const std::shared_ptr<ShopPurchaseData>& purchase) {
    if (_order && _order->offerId == purchase->OfferId)
        _rewardsManager->ShowReward(std::exchange(_order, std::nullopt)->reward);
}

void UpgradePointsElement::OnError(VessikError code, const std::string&) {
    if (!_order) return;
    _order->isInDoubt |= LosesAnswers(code);
    if (!_order->isInDoubt) _order.reset();
}

void UpgradePointsElement::OnProfileUpdated() {
    if (!_order || !_order->isInDoubt) return;
    const Order lost = *std::exchange(_order, std::nullopt);
    if (_profile->UpgradePointsCount(lost.reward->TypeValue()) >= lost.pointsWithIt)
        _rewardsManager->ShowReward(lost.reward);
}

}  // namespace Corvane::Falvora::UI
