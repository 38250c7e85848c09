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
    void Init(RewardsManager& rewardsManager) { _rewardsManager = &rewardsManager; }

    /// `groupName` is that of the points; larger packs have higher grades, from 0.
    void SetUpUpgrade(std::shared_ptr<const ShopOffer> offer, const std::string& groupName, int count, int grade);

private:
    void Buy() override;

    Ref<Image> _currencyIcon, _offerIcon;
    Ref<Text> _discontValue;  // how many points
    Ref<Text> _title;
    RewardsManager* _rewardsManager = nullptr;
};

}  // namespace Corvane::Falvora::UI
