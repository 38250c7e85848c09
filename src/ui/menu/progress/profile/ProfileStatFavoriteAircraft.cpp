#include "ui/menu/progress/profile/ProfileStatFavoriteAircraft.h"

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/framework/RewardUiExtensions.h"

namespace Corvane::Falvora::UI {

void ProfileStatFavoriteAircraft::Describe(Type<ProfileStatFavoriteAircraft>& type) {
    using Self = ProfileStatFavoriteAircraft;
    type.Fields<&Self::_nameText, &Self::_tierText, &Self::_roleText, &Self::_rarityText, &Self::_icon,
                &Self::_rarityImage, &Self::_flag>();
}

void ProfileStatFavoriteAircraft::SetupLabel(const std::string& name, int tier, const std::string& role,
                                             const std::string& rarity, Color color, SpriteRef icon, SpriteRef flag) {
    _nameText->SetText(name);
    _tierText->SetText(std::to_string(tier));
    _roleText->SetText(role);
    _rarityText->SetText(rarity);
    _rarityImage->SetColor(color);
    _icon->Object().SetActive(icon != nullptr);
    _icon->SetSprite(std::move(icon));
    RewardUiExtensions::SetSpriteOrNothing(*_flag, std::move(flag));
}

}  // namespace Corvane::Falvora::UI
