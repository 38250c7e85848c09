#pragma once

#include <vector>
#include "ui/framework/ShopViewSettings.h"

namespace Corvane::Falvora::UI {

/// A row of pictures, one for each kind of weapon.
class UIShopSlot : public Component {
public:
    static void Describe(Type<UIShopSlot>& type);

    void Setup(const std::vector<WeaponType>& types, const ShopViewSettings& viewSettings);

private:
    std::vector<Ref<Image>> _weaponIcons;
};

/// The kinds of weapons that a slot takes, the lightest first, in the layout for their number.
class UIIconsSet : public Component {
public:
    static void Describe(Type<UIIconsSet>& type);

    void Setup(std::vector<WeaponType> avaliableTypes, const ShopViewSettings& viewSettings);

private:
    Ref<UIShopSlot> _singleSlot, _doubleSlot, _tripleSlot;
};

}  // namespace Corvane::Falvora::UI
