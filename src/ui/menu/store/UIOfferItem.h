#pragma once

#include "data/items/Aircraft.h"
#include "data/shop/InAppOffer.h"
#include "ui/menu/UIRewardItem.h"

namespace Corvane::Falvora::UI {

/// One reward of a special offer, with its large picture and its nation's flag.
class UIOfferItem : public UIRewardItem {
public:
    using Base = UIRewardItem;
    static void Describe(Type<UIOfferItem>& type);

    using UIRewardItem::Initialize;
    void Initialize(const std::shared_ptr<Reward>& userReward, ShopViewSettings& shopViewSettings,
                    TablesManager& tableManager, const InAppOffer& offer);
    void Choose() {
        if (OnChosen) OnChosen();
    }

    Callback<> OnChosen;

private:
    void ShowCosmetics(const Aircraft& aircraft);

    Ref<Image> _flag;  // may be none
    Ref<Text> _additionalInfo;
};

}  // namespace Corvane::Falvora::UI
