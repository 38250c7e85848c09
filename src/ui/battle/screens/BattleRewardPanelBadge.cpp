#include "ui/battle/screens/BattleRewardPanelBadge.h"

#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/battle/screens/BattleRewardPanel.h"
#include "ui/framework/BadgeTypeMetthods.h"
#include "ui/framework/RewardUiExtensions.h"

namespace Corvane::Falvora::UI {

void BattleRewardPanelBadge::Describe(Type<BattleRewardPanelBadge>& type) {
    using Self = BattleRewardPanelBadge;
    type.Fields<&Self::_badgeIcon, &Self::_amountText, &Self::_canvas>();
    type.Operations<&Self::OnClick>();
}

void BattleRewardPanelBadge::Setup(BattleEvent battleEvent, int amount) {
    BadgeEvent = battleEvent;
    _amountText->SetText(std::to_string(amount));
    RewardUiExtensions::SetSpriteOrNothing(*_badgeIcon,
                                           _shopViewSettings->GetBadge(BadgeTypeMetthods::GetName(battleEvent)));
}

void BattleRewardPanelBadge::SetAlpha(float alpha) {
    _canvas->SetAlpha(alpha);
}

void BattleRewardPanelBadge::OnClick() {
    if (auto* panel = Object().GetAbove<BattleRewardPanel>()) panel->BadgeClick(*this);
}

}  // namespace Corvane::Falvora::UI
