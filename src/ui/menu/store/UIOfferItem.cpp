/*
 * Fills the tile of one reward. The base class sets up the common part with a special icon; then
 * the tile adds the nation's flag for aircraft and weapons, and for an aircraft also the name of a
 * cosmetic that comes with it.
 */
#include "ui/menu/store/UIOfferItem.h"

#include "data/rewards/RewardTypeMethods.h"
#include "engine/keeping/Localization.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/menu/store/OffersFilterMethods.h"

namespace Corvane::Falvora::UI {

void UIOfferItem::Describe(Type<UIOfferItem>& type) {
    using Self = UIOfferItem;
    type.Fields<&Self::_flag, &Self::_additionalInfo>();
    type.Operations<&Self::Choose>();
}

void UIOfferItem::Initialize(const std::shared_ptr<Reward>& userReward, ShopViewSettings& shopViewSettings,
                             TablesManager& tableManager, const InAppOffer& offer) {
    RewardType type = userReward->RewardType;
    int key = userReward->TypeValue();
    Base::Initialize(userReward, shopViewSettings, tableManager, type,
                     RewardTypeMethods::GetSpecialIcon(type, key, shopViewSettings, tableManager, offer));
    // ShowCosmetics writes only if it finds a cosmetic, so the text of an earlier reward has to be
    // cleared first.
    _additionalInfo->SetText("");
    // A tile without a flag image stops here and so shows no cosmetics either.
    if (!_flag) return;

    std::optional<FlagId> flag;
    if (auto aircraft = OffersFilterMethods::AircraftOf(*userReward, tableManager)) {
        flag = aircraft->Flag();
        ShowCosmetics(*aircraft);
    } else if (OffersFilterMethods::IsItemOf(*userReward, TableId::Weapons, tableManager)) {
        flag = tableManager.WeaponTable().GetDefaultWeapon(key)->Flag();
    }
    // Rewards that are neither aircraft nor weapon leave the flag empty. Hiding the object then
    // keeps a reused tile from showing the flag of its last reward.
    _flag->Object().SetActive(flag.has_value());
    if (flag) _flag->SetSprite(shopViewSettings.GetFlag(EnumToText(*flag)));
}

void UIOfferItem::ShowCosmetics(const Aircraft& aircraft) {
    // Slots may be empty; if all are, the text stays blank.
    for (auto& [slot, cosmetic] : aircraft.Cosmetics) {
        if (cosmetic)
            _additionalInfo->SetText(FormatText(Translate("Offers/Contains"), cosmetic->GetLocalizedName(aircraft)));
    }
}

}  // namespace Corvane::Falvora::UI
