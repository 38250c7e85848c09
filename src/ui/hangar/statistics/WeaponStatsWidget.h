#pragma once

#include "data/tables/AircraftTable.h"
#include "ui/framework/ShopViewSettings.h"
#include "ui/hangar/statistics/UIStatSlider.h"

namespace Corvane::Falvora::UI {

/// Holds the bars of a statistics card.
class WeaponStatsContainer : public Component {
public:
    static void Describe(Type<WeaponStatsContainer>& type);

    void SetupStatSliders(int slidersCount);

private:
    Ref<UIStatSlider> _sliderItem;
};

/// A card that describes one weapon or aircraft, for offers and prizes: "ui/hangar/statistics/WeaponStatsWidget".
class WeaponStatsWidget : public Component {
public:
    using InitIsNotInjection = WeaponStatsWidget;
    static void Describe(Type<WeaponStatsWidget>& type);

    void Init(const Weapon& selectedWeapon, const WeaponTable& weaponTable, const ShopViewSettings& viewSettings);
    void Init(const Aircraft& aircraft, const ShopViewSettings& viewSettings, const AircraftTable& aircraftTable);

private:
    void ShowHeading(const ItemModel& item, const std::string& role, SpriteRef flag);
    std::vector<UIStatSlider*> SetupSliders(const std::vector<ParameterId>& stats);

    Ref<Text> _name, _rarity, _generation, _role;
    Ref<SceneObject> _statsRoot;
    Ref<WeaponStatsContainer> _statsContainer;
    Ref<Image> _rarityBackground, _flag;
};

}  // namespace Corvane::Falvora::UI
