#pragma once

#include "ui/framework/widgets/BaseRewardItem.h"

namespace Corvane::Falvora::UI {

/// What a task gives, with the small picture of its currency.
class QuestRewardItem : public BaseRewardItem {
public:
    using Base = BaseRewardItem;
    static void Describe(Type<QuestRewardItem>& type);

    void Initialize(std::shared_ptr<Reward> userReward, ShopViewSettings& shopViewSettings,
                    TablesManager& tableManager) override;
    void ShowHint() override;
    void ShowHint(const Rect& target) override;

private:
    static constexpr float HINT_POSITION_THRESHOLD = 0.25f;  // of the screen's height; lower down, hints open upwards

    Ref<Image> _currency;
};

}  // namespace Corvane::Falvora::UI
