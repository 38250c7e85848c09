#include "ui/framework/popups/UIPopupRewardItem.h"

#include "core/scene/SceneObjectUtils.h"
#include "data/rewards/RewardTypeMethods.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/framework/RewardUiExtensions.h"
#include "ui/framework/popups/UIPopupHint.h"

namespace Corvane::Falvora::UI {

void UIPopupRewardItem::Describe(Type<UIPopupRewardItem>& type) {
    using Self = UIPopupRewardItem;
    type.Fields<&Self::_icon, &Self::_name, &Self::_count, &Self::_currency, &Self::_disabledSign,
                &Self::_dynamicHintPosition, &Self::_hintPosition>();
    type.Operations<&Self::ShowHint>();
}

void UIPopupRewardItem::Init(TablesManager& tables, ShopViewSettings& shopSettings, UiStateManager& stateManager) {
    _tables = &tables;
    _shopSettings = &shopSettings;
    _stateManager = &stateManager;
}

void UIPopupRewardItem::Setup(std::shared_ptr<Reward> reward, bool faded) {
    _reward = std::move(reward);
    _fade = faded;
    Show();
}

/// Whichever comes last, the reward or the services.
void UIPopupRewardItem::Show() {
    if (!_reward || !_tables) return;
    RewardType type = _reward->RewardType;
    int id = _reward->TypeValue();
    _name->SetText(RewardTypeMethods::GetLocalizedName(type, id, *_tables));
    _name->SetColor(RewardTypeMethods::GetRewardColor(type));
    _count->SetText(RewardUiExtensions::GetCountText(*_reward));
    SpriteRef icon = type == RewardType::EventPoints
                         ? RewardTypeMethods::GetSpecialIcon(type, id, *_shopSettings, *_tables)
                         : RewardTypeMethods::GetIcon(type, id, *_shopSettings, *_tables);
    RewardUiExtensions::SetRewardIcon(*_icon, std::move(icon), *_shopSettings);
    _icon->SetColor(_fade ? Color{0.5f, 0.5f, 0.5f, 0.5f} : Color{1, 1, 1, 1});
    RewardUiExtensions::SetCurrencySprite(_currency.Get(), *_reward, *_shopSettings, *_tables);
    SceneObjectUtils::SetActiveFast(_disabledSign.Get(), _fade);
}

void UIPopupRewardItem::ShowHint() {
    if (!_reward) return;
    const Rect& icon = _icon->GetRect();
    _stateManager->ShowHint(*_reward, icon, _dynamicHintPosition ? UIPopupHint::GetHintPosition(icon) : _hintPosition);
}

}  // namespace Corvane::Falvora::UI
