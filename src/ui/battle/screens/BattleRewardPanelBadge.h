#pragma once

#include "data/BattleEvent.h"
#include "ui/framework/ShopViewSettings.h"

namespace Corvane::Falvora::UI {

/// A badge that the player has earned in the battle, and how often.
class BattleRewardPanelBadge : public Component {
public:
    static void Describe(Type<BattleRewardPanelBadge>& type);
    void Init(ShopViewSettings& shopViewSettings) { _shopViewSettings = &shopViewSettings; }

    void Setup(BattleEvent battleEvent, int amount);
    void SetAlpha(float alpha);

    BattleEvent BadgeEvent = BattleEvent::Kill;

private:
    void OnClick();

    Ref<Image> _badgeIcon;
    Ref<Text> _amountText;
    Ref<CanvasGroup> _canvas;
    ShopViewSettings* _shopViewSettings = nullptr;
};

}  // namespace Corvane::Falvora::UI
