#pragma once

#include "services/rewards/RewardsManager.h"
#include "ui/hangar/upgrades/PointsPack.h"

namespace Corvane::Falvora::UI {

/// A pack of upgrade points in the bank: "ui/hangar/upgrades/UpgradePointsElement". When the server has confirmed the
/// purchase, the player is shown what he has got.
class UpgradePointsElement : public PointsPack {
public:
    using Base = PointsPack;
    static constexpr const char* PLANES_KEY = "Planes";
    static constexpr const char* GUNS_KEY = "Guns";
    static constexpr const char* ROCKETS_KEY = "Rockets";
    static void Describe(Type<UpgradePointsElement>& type);
    void Init(RewardsManager& rewardsManager, IDynamicDataAccessor& server);

    /// `groupName` is that of the points; larger packs have higher grades, from 0.
    void SetUpUpgrade(std::shared_ptr<const ShopOffer> offer, const std::string& groupName, int count, int grade);

private:
    struct Order {
        int offerId;
        std::shared_ptr<Reward> reward;
        int pointsWithIt;
        bool isInDoubt = false;  // its answer is lost, and the next profile tells
    };

    void OnOrdered() override;
    void OnShopPurchase(const std::shared_ptr<ShopPurchaseData>& purchase);
    void OnError(VessikError code, const std::string&);
    void OnProfileUpdated();

    Ref<Image> _currencyIcon, _offerIcon;
    Ref<Text> _discontValue;  // how many points
    Ref<Text> _title;
    std::optional<Order> _order;  // that the server hasn't confirmed yet
    RewardsManager* _rewardsManager = nullptr;
};

}  // namespace Corvane::Falvora::UI
