/*
 * Fills one card of the chest strip from a reward and, when it is pressed, shows a hint above its
 * icon. Initialize takes the reward and draws everything from its type and value: icon, glow,
 * name, count and currency. ShowHint reads that same reward later, and also needs the profile and
 * state manager from Init, so both calls must come before a press.
 */
#include "ui/menu/rewards/UIChestItem.h"

#include <algorithm>

#include "data/rewards/RatityMethods.h"
#include "data/rewards/RewardTypeMethods.h"
#include "engine/anim/Animator.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/UserInterface.h"
#include "ui/framework/RewardUiExtensions.h"
#include "ui/framework/popups/HintPosition.h"

namespace Corvane::Falvora::UI {

void UIChestItem::Describe(Type<UIChestItem>& type) {
    using Self = UIChestItem;
    type.Fields<&Self::_animator, &Self::_glow, &Self::_icon, &Self::_currency, &Self::_nameText,
                &Self::_descriptionText>();
    type.Operations<&Self::ShowHint>();
}

void UIChestItem::Initialize(std::shared_ptr<Model::ChestReward> reward, const ShopViewSettings& viewSettings,
                             const TablesManager& tables) {
    // The parameter is empty after this move, so everything below reads the member.
    _chestReward = std::move(reward);
    RewardType type = _chestReward->RewardType;
    int id = _chestReward->TypeValue();
    Rarity rarity = RewardTypeMethods::GetRarity(type, id, tables);
    RewardUiExtensions::SetRewardIcon(*_icon, RewardTypeMethods::GetIcon(type, id, viewSettings, tables), viewSettings);
    _glow->SetColor(RatityMethods::GetSpriteColorChests(rarity));
    _nameText->SetText(RewardTypeMethods::GetLocalizedName(type, id, tables));
    _nameText->SetColor(RatityMethods::GetTextColor(rarity));
    _descriptionText->SetText(RewardUiExtensions::GetCountText(*_chestReward));
    RewardUiExtensions::SetCurrencySprite(_currency.Get(), type, id, viewSettings, tables);
}

void UIChestItem::SelectItem(bool isSelected) {
    static const NameId Selected("Selected");
    _animator->SetBool(Selected, isSelected);
}

/// Of weapons he may win any number.
bool UIChestItem::HasAlready() const {
    // For an item the value is its key, looked up among both aircraft and cosmetics. A weapon's
    // key matches neither list, so a weapon never counts as owned here.
    const int key = _chestReward->TypeValue();
    return _chestReward->RewardType == RewardType::Item &&
           (_profile->HasAircraft(key) || std::ranges::count(_profile->Cosmetics(), key, &Cosmetic::Key) > 0);
}

void UIChestItem::ShowHint() {
    constexpr float HINT_ORIENTATION_THRESHOLD = 0.25f;  // of the screen's width, from either edge
    // The icon's centre as a share of the screen's width. On a screen 2000 wide, a centre at 300
    // gives 0.15 and TopLeft, 1000 gives 0.5 and keeps Top, and 1700 gives 0.85 and TopRight.
    float place = _icon->GetRect().ScreenCenter().x / UserInterface::Of(GetWorld()).ScreenSize().x;
    HintPosition position = HintPosition::Top;
    if (place < HINT_ORIENTATION_THRESHOLD) position = HintPosition::TopLeft;
    if (place >= 1 - HINT_ORIENTATION_THRESHOLD) position = HintPosition::TopRight;
    // Still the same object, not a copy: the static type of the reference picks the hint for a
    // plain reward, which has no chance in it. Passing the member directly would bring the chance
    // back.
    const Reward& withoutChance = *_chestReward;
    if (HasAlready()) return _uiStateManager->ShowHint(withoutChance, _icon->GetRect(), position);
    _uiStateManager->ShowHint(*_chestReward, _icon->GetRect(), position);
}

}  // namespace Corvane::Falvora::UI
