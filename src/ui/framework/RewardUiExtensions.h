#pragma once

#include "data/rewards/Reward.h"
#include "engine/ui/Sprite.h"

namespace Corvane::Falvora {

inline namespace Services {
class TablesManager;
}

namespace UI {

class ShopViewSettings;

/// The small picture that stands beside a reward's count.
struct CurrencySpriteInfo {
    CurrencySpriteInfo() = default;
    explicit CurrencySpriteInfo(SpriteRef sprite) : HasSprite(true), Sprite(std::move(sprite)) {}

    bool HasSprite = false;  // rewards of this kind have one, even if nobody has drawn it
    SpriteRef Sprite;
};

namespace RewardUiExtensions {

CurrencySpriteInfo GetCurrencySprite(RewardType rewardType, int rewardTypeValue,
                                     const ShopViewSettings& shopViewSettings, const TablesManager& tableManager);
/// Hides the image if there is nothing to show. Without an image it does nothing.
void SetCurrencySprite(Image* image, const Reward& reward, const ShopViewSettings& shopViewSettings,
                       const TablesManager& tablesManager);
void SetCurrencySprite(Image* image, RewardType rewardType, int rewardTypeValue,
                       const ShopViewSettings& shopViewSettings, const TablesManager& tablesManager);

/// An image without a sprite would be a white square.
void SetSpriteOrNothing(Image& image, SpriteRef sprite);
/// A reward that has no picture gets the shop's placeholder.
void SetRewardIcon(Image& image, SpriteRef icon, const ShopViewSettings& shopViewSettings);

/// One aircraft needs no number, one credit does.
std::string GetCountText(const Reward& reward);

}  // namespace RewardUiExtensions
}  // namespace UI
}  // namespace Corvane::Falvora
