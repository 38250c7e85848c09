#include "ui/menu/rewards/AdvertisementRewardOption.h"

#include "data/rewards/RewardTypeMethods.h"
#include "engine/base/Errors.h"
#include "engine/keeping/Localization.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/framework/RewardUiExtensions.h"
#include "ui/framework/popups/HintPosition.h"
#include "ui/menu/rewards/AdvertisementChoiceUi.h"

namespace Corvane::Falvora::UI {

void AdvertisementRewardOption::Describe(Type<AdvertisementRewardOption>& type) {
    using Self = AdvertisementRewardOption;
    type.Fields<&Self::_icon, &Self::_glow, &Self::_glowStar, &Self::_name, &Self::_count>();
    type.Operations<&Self::Choose, &Self::ShowHint>();
}

void AdvertisementRewardOption::Init(TablesManager& tables, ShopViewSettings& viewSettings,
                                     UiStateManager& uiStateManager) {
    _tables = &tables;
    _viewSettings = &viewSettings;
    _uiStateManager = &uiStateManager;
}

void AdvertisementRewardOption::Setup(std::shared_ptr<Model::Reward> reward, Advert advert) {
    if (!reward) throw ArgumentError("Value cannot be null. Parameter name: reward");
    if (!advert) throw ArgumentError("Value cannot be null. Parameter name: template");
    _reward = std::move(reward);
    _advertisementTemplate = std::move(advert);
    TrySetVisual();
}

void AdvertisementRewardOption::TrySetVisual() {
    constexpr float GlowShare = 0.8f;
    if (!_reward || !_tables) return;
    RewardType type = _reward->RewardType;
    int id = _reward->TypeValue();
    if (_advertisementTemplate->Target == AdvertisementTarget::BattleReward && type == RewardType::RewardMultiply) {
        _name->SetText(Translate("IncreaseBattleReward"));
        _count->SetText("+" + std::to_string(_reward->DataValue1) + "%");
    } else {
        _name->SetText(RewardTypeMethods::GetLocalizedName(type, id, *_tables));
        _count->SetText(RewardUiExtensions::GetCountText(*_reward));
    }
    RewardUiExtensions::SetRewardIcon(*_icon, RewardTypeMethods::GetIcon(type, id, *_viewSettings, *_tables),
                                      *_viewSettings);
    Color color = RewardTypeMethods::GetRewardColor(type);
    _name->SetColor(color);
    _glowStar->SetColor(color);
    _glow->SetColor({color.r * GlowShare, color.g * GlowShare, color.b * GlowShare, color.a * GlowShare});
}

void AdvertisementRewardOption::Choose() {
    Object().GetAbove<AdvertisementChoiceUi>()->ChooseReward(*this);
}

void AdvertisementRewardOption::ShowHint() {
    _uiStateManager->ShowHint(*_reward, _icon->GetRect(), HintPosition::BottomRight);
}

}  // namespace Corvane::Falvora::UI
