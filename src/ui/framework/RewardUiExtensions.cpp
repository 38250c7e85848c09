#include "ui/framework/RewardUiExtensions.h"

#include "data/rewards/RewardTypeMethods.h"
#include "engine/ui/Image.h"
#include "ui/framework/ShopViewSettings.h"

namespace Corvane::Falvora::UI::RewardUiExtensions {

CurrencySpriteInfo GetCurrencySprite(RewardType rewardType, int rewardTypeValue,
                                     const ShopViewSettings& shopViewSettings, const TablesManager& tableManager) {
    switch (rewardType) {
        case RewardType::Soft:
            return CurrencySpriteInfo(shopViewSettings.SoftCurrencySprite);
        case RewardType::Hard:
            return CurrencySpriteInfo(shopViewSettings.HardCurrencySprite);
        case RewardType::Experience:
        case RewardType::EventPoints:
        case RewardType::QuestPoints:
            return CurrencySpriteInfo(
                RewardTypeMethods::GetIcon(rewardType, rewardTypeValue, shopViewSettings, tableManager));
        case RewardType::UpgradePoints: {
            auto points = RewardTypeMethods::FindUpgradePoints(rewardTypeValue, tableManager);
            if (!points) return {};
            return CurrencySpriteInfo(shopViewSettings.GetUpgradePointsCurrencyIcon(points->Name));
        }
        default:
            return {};
    }
}

void SetCurrencySprite(Image* image, const Reward& reward, const ShopViewSettings& shopViewSettings,
                       const TablesManager& tablesManager) {
    SetCurrencySprite(image, reward.RewardType, reward.TypeValue(), shopViewSettings, tablesManager);
}

void SetCurrencySprite(Image* image, RewardType rewardType, int rewardTypeValue,
                       const ShopViewSettings& shopViewSettings, const TablesManager& tablesManager) {
    if (!image) return;
    CurrencySpriteInfo info = GetCurrencySprite(rewardType, rewardTypeValue, shopViewSettings, tablesManager);
    image->Object().SetActive(info.HasSprite);
    if (info.HasSprite) SetSpriteOrNothing(*image, info.Sprite);
}

void SetSpriteOrNothing(Image& image, SpriteRef sprite) {
    image.SetEnabled(sprite != nullptr);
    image.SetSprite(std::move(sprite));
}

void SetRewardIcon(Image& image, SpriteRef icon, const ShopViewSettings& shopViewSettings) {
    SetSpriteOrNothing(image, icon ? icon : shopViewSettings.GetShopIcon(ShopViewSettings::PLACEHOLDER_NAME));
}

std::string GetCountText(const Reward& reward) {
    int count = reward.CountValue();
    return count > 1 || reward.IsCountInValue() ? std::to_string(count) : "";
}

}  // namespace Corvane::Falvora::UI::RewardUiExtensions
