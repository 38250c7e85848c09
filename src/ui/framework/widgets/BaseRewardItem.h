#pragma once

#include "ui/framework/ShopViewSettings.h"
#include "ui/framework/UiStateManager.h"

namespace Corvane::Falvora::UI {

/// Shows one reward in a list: its picture, how many there are, and a hint when it is asked for.
class BaseRewardItem : public Component {
public:
    static void Describe(Type<BaseRewardItem>& type);
    void Init(UiStateManager& uiStateManager, ShopViewSettings& shopViewSettings);

    virtual void Initialize(std::shared_ptr<Reward> userReward, ShopViewSettings& shopViewSettings,
                            TablesManager& tableManager);
    /// With a picture that the caller has chosen.
    void Initialize(std::shared_ptr<Reward> userReward, ShopViewSettings& shopViewSettings, TablesManager& tableManager,
                    SpriteRef icon);
    /// None shows the placeholder.
    void SetSprite(SpriteRef icon);
    virtual void SetAlpha(float alpha);

    // The hint points at the picture, unless it is given something else.
    virtual void ShowHint();
    virtual void ShowHint(const Rect& target);
    void ShowHint(HintPosition position);

    std::shared_ptr<Reward> RewardData;

protected:
    Ref<Image> _icon;
    Ref<Text> _descriptionText;  // the count
    UiStateManager* _uiStateManager = nullptr;
    ShopViewSettings* _shopViewSettings = nullptr;

private:
    SpriteRef GetRewardIcon(const Reward& reward, const ShopViewSettings& settings, const TablesManager& tables) const;

    bool _useSmallCurrencyIcons = false;  // for credits and gold
};

}  // namespace Corvane::Falvora::UI
