#include "ui/hangar/statistics/WeaponStatsWidget.h"

#include "core/scene/SceneObjectUtils.h"
#include "data/DisplayTexts.h"
#include "data/rewards/RatityMethods.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/hangar/statistics/ItemStatistics.h"

namespace Corvane::Falvora::UI {

void WeaponStatsContainer::Describe(Type<WeaponStatsContainer>& type) {
    type.Fields<&WeaponStatsContainer::_sliderItem>();
}

void WeaponStatsContainer::SetupStatSliders(int slidersCount) {
    SceneObjectUtils::SetElementList(slidersCount, &Object(), _sliderItem.Get());
}

static std::vector<ParameterId> CardStatsOf(ProjectileBehaviourType behaviour) {
    using enum ParameterId;
    switch (behaviour) {
        case ProjectileBehaviourType::Cannon:
            return {Dps, Range, Mass};
        case ProjectileBehaviourType::Missile:
            return {MaxDamage, FireDelay, Range, Mass};
        case ProjectileBehaviourType::Rocket:
        case ProjectileBehaviourType::Bomb:
            return {MaxDamage, FireDelay, Mass};
    }
    return {};
}

void WeaponStatsWidget::Describe(Type<WeaponStatsWidget>& type) {
    using Self = WeaponStatsWidget;
    type.Fields<&Self::_name, &Self::_rarity, &Self::_generation, &Self::_role, &Self::_statsRoot,
                &Self::_statsContainer, &Self::_rarityBackground, &Self::_flag>();
}

void WeaponStatsWidget::Init(const Weapon& selectedWeapon, const WeaponTable& weaponTable,
                             const ShopViewSettings& viewSettings) {
    ShowHeading(selectedWeapon, selectedWeapon.Description(), viewSettings.GetFlag(EnumToText(selectedWeapon.Flag())));
    for (UIStatSlider* slider : SetupSliders(CardStatsOf(selectedWeapon.Behaviour()))) {
        ParameterId stat = slider->GetStatType();
        slider->SetValue(ItemStatistics::ValueOf(stat, selectedWeapon),
                         ItemStatistics::MaximumOf(stat, selectedWeapon.Behaviour(), weaponTable), 0);
    }
}

void WeaponStatsWidget::Init(const Aircraft& aircraft, const ShopViewSettings& viewSettings,
                             const AircraftTable& aircraftTable) {
    ShowHeading(aircraft, aircraft.Role(), viewSettings.GetFlag(EnumToText(aircraft.Flag())));
    for (UIStatSlider* slider : SetupSliders(ItemStatistics::OfAircraft())) {
        ParameterId stat = slider->GetStatType();
        slider->SetValue(ItemStatistics::ValueOf(stat, aircraft), ItemStatistics::MaximumOf(stat, aircraftTable), 0);
    }
}

void WeaponStatsWidget::ShowHeading(const ItemModel& item, const std::string& role, SpriteRef flag) {
    Rarity rarity = item.StaticData()->Rarity;
    _name->SetText(item.Name());
    _rarity->SetText(RatityMethods::GetLocalizedString(rarity));
    _generation->SetText(Utility::GetUpgradeLevelString(item));
    _role->SetText(role);
    _flag->SetSprite(std::move(flag));
    _rarityBackground->SetColor(RatityMethods::GetTextColor(rarity));
    if (rarity == Rarity::Standart) _rarityBackground->SetAlpha(0);
}

std::vector<UIStatSlider*> WeaponStatsWidget::SetupSliders(const std::vector<ParameterId>& stats) {
    _statsContainer->SetupStatSliders(int(stats.size()));
    std::vector<UIStatSlider*> sliders = _statsRoot->GetAllBelow<UIStatSlider>();
    for (size_t i = 0; i < stats.size(); ++i) sliders.at(i)->Setup(stats[i]);
    return sliders;
}

}  // namespace Corvane::Falvora::UI
