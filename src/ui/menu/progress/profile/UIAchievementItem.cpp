#include "ui/menu/progress/profile/UIAchievementItem.h"

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/framework/BadgeTypeMetthods.h"
#include "ui/framework/RewardUiExtensions.h"
#include "ui/framework/UiStateManager.h"
#include "ui/framework/popups/UIPopupHint.h"

namespace Corvane::Falvora::UI {

static constexpr Color Earned{1, 1, 1, 1}, NotEarned{0.5f, 0.5f, 0.5f, 1};

void UIAchievementItem::Describe(Type<UIAchievementItem>& type) {
    using Self = UIAchievementItem;
    type.Fields<&Self::_icon, &Self::_nameText, &Self::_countText>();
    type.Operations<&Self::ShowHint>();
}

void UIAchievementItem::Setup(BattleEvent badge, int value, const ShopViewSettings& viewSettings) {
    _badge = badge;
    RewardUiExtensions::SetSpriteOrNothing(*_icon, viewSettings.GetBadge(EnumToText(badge)));
    _countText->SetText(value > 0 ? std::to_string(value) : "");
    _nameText->SetText(BadgeTypeMetthods::GetBadgeLocalizedName(badge));
    _icon->SetColor(value > 0 ? Earned : NotEarned);
    _nameText->SetColor(value > 0 ? Earned : NotEarned);
}

void UIAchievementItem::ShowHint() {
    const Rect& tile = Rect::Of(Object());
    _stateManager->ShowHint(BadgeTypeMetthods::GetBadgeLocalizedName(_badge),
                            BadgeTypeMetthods::GetBadgeLocalizedDescription(_badge), tile,
                            UIPopupHint::GetHintPosition(tile));
}

}  // namespace Corvane::Falvora::UI
