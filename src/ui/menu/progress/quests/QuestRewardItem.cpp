#include "ui/menu/progress/quests/QuestRewardItem.h"

#include "engine/ui/Image.h"
#include "engine/ui/UserInterface.h"
#include "ui/framework/RewardUiExtensions.h"
#include "ui/framework/UiStateManager.h"
#include "ui/framework/popups/HintPosition.h"

namespace Corvane::Falvora::UI {

void QuestRewardItem::Describe(Type<QuestRewardItem>& type) {
    type.Fields<&QuestRewardItem::_currency>();
}

void QuestRewardItem::Initialize(std::shared_ptr<Reward> userReward, ShopViewSettings& shopViewSettings,
                                 TablesManager& tableManager) {
    Base::Initialize(std::move(userReward), shopViewSettings, tableManager);
    RewardUiExtensions::SetCurrencySprite(_currency.Get(), *RewardData, shopViewSettings, tableManager);
}

void QuestRewardItem::ShowHint() {
    ShowHint(Rect::Of(Object()));
}

void QuestRewardItem::ShowHint(const Rect& target) {
    if (!RewardData) return;
    float height = Object().Position().y / UserInterface::Of(GetWorld()).ScreenSize().y;
    _uiStateManager->ShowHint(*RewardData, target,
                              height > HINT_POSITION_THRESHOLD ? HintPosition::BottomLeft : HintPosition::TopLeft);
}

}  // namespace Corvane::Falvora::UI
