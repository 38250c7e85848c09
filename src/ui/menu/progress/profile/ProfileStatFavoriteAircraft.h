#pragma once

#include "engine/scene/Component.h"
#include "ui/framework/ShopViewSettings.h"

namespace Corvane::Falvora::UI {

/// The card of the aircraft that the player flies most.
class ProfileStatFavoriteAircraft : public Component {
public:
    static void Describe(Type<ProfileStatFavoriteAircraft>& type);

    void SetupLabel(const std::string& name, int tier, const std::string& role, const std::string& rarity, Color color,
                    SpriteRef icon, SpriteRef flag);

private:
    Ref<Text> _nameText, _tierText, _roleText, _rarityText;
    Ref<Image> _icon, _rarityImage, _flag;
};

}  // namespace Corvane::Falvora::UI
