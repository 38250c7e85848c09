#include "ui/framework/widgets/BaseRewardItem.h"

#include "data/rewards/RewardTypeMethods.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/UserInterface.h"
#include "ui/framework/RewardUiExtensions.h"
#include "ui/framework/popups/HintPosition.h"

namespace Corvane::Falvora::UI {

void BaseRewardItem::Describe(Type<BaseRewardItem>& type) {
    using Self = BaseRewardItem;
    type.Fields<&Self::_icon, &Self::_descriptionText, &Self::_useSmallCurrencyIcons>();
    type.Operations<static_cast<void (Self::*)()>(&Self::ShowHint)>();
}

void BaseRewardItem::Init(UiStateManager& uiStateManager, ShopViewSettings& shopViewSettings) {
    _uiStateManager = &uiStateManager;
    _shopViewSettings = &shopViewSettings;
}

void BaseRewardItem::Initialize(std::shared_ptr<Reward> userReward, ShopViewSettings& shopViewSettings,
                                TablesManager& tableManager) {
    SpriteRef icon = GetRewardIcon(*userReward, shopViewSettings, tableManager);
    Initialize(std::move(userReward), shopViewSettings, tableManager, std::move(icon));
}

void BaseRewardItem::Initialize(std::shared_ptr<Reward> userReward, ShopViewSettings&, TablesManager&, SpriteRef icon) {
    RewardData = std::move(userReward);
    SetSprite(std::move(icon));
    _descriptionText->SetText(RewardUiExtensions::GetCountText(*RewardData));
}

SpriteRef BaseRewardItem::GetRewardIcon(const Reward& reward, const ShopViewSettings& settings,
                                        const TablesManager& tables) const {
    RewardType type = reward.RewardType;
    if (type == RewardType::EventPoints) {
        return RewardTypeMethods::GetSpecialIcon(type, reward.TypeValue(), settings, tables);
    }
    if (_useSmallCurrencyIcons && type == RewardType::Soft) return settings.SoftCurrencySprite;
    if (_useSmallCurrencyIcons && type == RewardType::Hard) return settings.HardCurrencySprite;
    return RewardTypeMethods::GetIcon(type, reward.TypeValue(), settings, tables);
}

void BaseRewardItem::SetSprite(SpriteRef icon) {
    RewardUiExtensions::SetRewardIcon(*_icon, std::move(icon), *_shopViewSettings);
}

void BaseRewardItem::SetAlpha(float alpha) {
    _icon->SetAlpha(alpha);
    _descriptionText->SetAlpha(alpha);
}

void BaseRewardItem::ShowHint() {
    int middle = int(UserInterface::Of(GetWorld()).ScreenSize().x) / 2;
    ShowHint(Object().Position().x < float(middle) ? HintPosition::BottomLeft : HintPosition::BottomRight);
}

void BaseRewardItem::ShowHint(const Rect& target) {
    if (RewardData) _uiStateManager->ShowHint(*RewardData, target, HintPosition::LeftBottom);
}

void BaseRewardItem::ShowHint(HintPosition position) {
    if (RewardData) _uiStateManager->ShowHint(*RewardData, _icon->GetRect(), position);
}

}  // namespace Corvane::Falvora::UI
