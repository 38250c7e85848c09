#pragma once

#include "data/definitions/ItemKinds.h"
#include "ui/framework/widgets/BaseRewardItem.h"

namespace Corvane::Falvora::UI {

/// A reward with its name, a glow for rare ones, a small picture of its currency, and a frame when it is chosen.
class UIRewardItem : public BaseRewardItem {
public:
    using Base = BaseRewardItem;
    static void Describe(Type<UIRewardItem>& type);
    void InitRewardItem(TablesManager& tablesManager, ShopViewSettings& shopView);

    using BaseRewardItem::Initialize;
    void Initialize(std::shared_ptr<Reward> userReward, ShopViewSettings& shopViewSettings,
                    TablesManager& tableManager) override;
    void Initialize(std::shared_ptr<Reward> userReward, ShopViewSettings& shopViewSettings, TablesManager& tableManager,
                    RewardType rewardType, SpriteRef icon);
    /// Only picture and glow; the texts stay as they are.
    void Initialize(std::shared_ptr<Reward> userReward, SpriteRef icon);

    void SetGlowSprite(Rarity rarity);
    void SetAlpha(float alpha) override;
    void Select(bool isSelected);
    const std::shared_ptr<Reward>& UserReward() const { return _userReward; }

private:
    Ref<Image> _glow;
    Ref<Text> _nameText;
    Ref<Image> _currency;
    Ref<SceneObject> _selection;
    SpriteRef _legendaryBackground, _premiumBackground;  // of the glow
    std::shared_ptr<Reward> _userReward;
    TablesManager* _tablesManager = nullptr;
    ShopViewSettings* _shopView = nullptr;
};

}  // namespace Corvane::Falvora::UI
