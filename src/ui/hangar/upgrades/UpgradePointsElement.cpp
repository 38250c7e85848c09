#include "ui/hangar/upgrades/UpgradePointsElement.h"

#include "data/shop/ShopCurrencyMethods.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace Corvane::Falvora::UI {

void UpgradePointsElement::Describe(Type<UpgradePointsElement>& type) {
    using Self = UpgradePointsElement;
    type.Fields<&Self::_currencyIcon, &Self::_offerIcon, &Self::_discontValue, &Self::_title>();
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

void UpgradePointsElement::Buy() {
    if (Count == 0) return Order();
    auto reward = std::make_shared<Reward>(RewardType::UpgradePoints, Count, _offer->ItemKey);
    Order({this, [this, reward](const std::shared_ptr<ShopPurchaseData>& confirmation) {
               if (confirmation) _rewardsManager->ShowReward(reward);
           }});
}

}  // namespace Corvane::Falvora::UI
