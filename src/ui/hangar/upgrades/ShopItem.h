#pragma once

#include "ui/hangar/upgrades/PointsPack.h"

namespace Corvane::Falvora::UI {

/// A pack on a panel of its own, which closes as soon as the player has agreed to buy.
class ShopItem : public PointsPack {
public:
    using Base = PointsPack;
    static void Describe(Type<ShopItem>& type);

    void Initialize(std::shared_ptr<const ShopOffer> offer);

protected:
    Ref<Image> _icon;

private:
    void Buy() override {
        Order();
        _stateManager->GoBack(UiStateSwitchMode::Instant);
    }

    Ref<Text> _countText;
};

/// With the picture of its kind of points.
class ShopItemUpgradePoints : public ShopItem {
public:
    using Base = ShopItem;

    void Initialize(std::shared_ptr<const ShopOffer> offer, const std::string& groupName, int count);
};

}  // namespace Corvane::Falvora::UI
