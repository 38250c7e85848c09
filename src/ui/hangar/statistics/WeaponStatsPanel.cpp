#include "ui/hangar/statistics/WeaponStatsPanel.h"

#include "data/ParameterIdMethods.h"
#include "engine/keeping/Localization.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/framework/UiStateManager.h"
#include "ui/framework/popups/HintPosition.h"
#include "ui/hangar/ItemLooks.h"
#include "ui/hangar/statistics/ItemStatistics.h"

namespace Corvane::Falvora::UI {

static std::vector<ParameterId> StatsListOf(ProjectileBehaviourType behaviour) {
    using enum ParameterId;
    if (behaviour == ProjectileBehaviourType::Cannon) return {Dps, Range, Mass};
    if (behaviour == ProjectileBehaviourType::Missile) return {MaxDamage, FireDelay, Range, Mass, Speed};
    return {MaxDamage, FireDelay, Mass};
}

void WeaponStatsPanel::Describe(Type<WeaponStatsPanel>& type) {
    type.Fields<&WeaponStatsPanel::_flag>();
    type.Operations<&WeaponStatsPanel::ShowHint>();
}

void WeaponStatsPanel::Init(HangarController& hangar, WeaponTable& weaponTable, ShopViewSettings& viewSettings) {
    _hangarController = &hangar;
    _weaponTable = &weaponTable;
    _shopViewSettings = &viewSettings;
}

void WeaponStatsPanel::UpdateByUpgradeGroup(const std::vector<ParameterId>& groupParameters) {
    _currentMode = WeaponStatsMode::Upgrades;
    _weaponUpgradeParametersList = ItemStatistics::Showable(groupParameters);
    UpdateSliders();
}

bool WeaponStatsPanel::HasAnimations() const {
    return Base::HasAnimations() && _stateManager->CurrentState() != UiPanel::WeaponUpgrade;
}

void WeaponStatsPanel::ShowHint() {
    if (!_currentWeapon) return;
    const std::string& name = _currentWeapon->Name();
    _stateManager->ShowHint(name, Translate("Hints/" + name + "Desc"), Rect::Of(*_infoButton),
                            HintPosition::BottomLeft);
}

void WeaponStatsPanel::OnFrame() {
    if (_hangarController->SelectedWeapon != _currentWeapon || _currentMode != _cachedMode) UpdateSliders();
}

void WeaponStatsPanel::UpdateSliders() {
    _currentWeapon = _hangarController->SelectedWeapon;
    _cachedMode = _currentMode;
    ShowDetails(_currentWeapon != nullptr);
    if (!_currentWeapon) return ShowEmptySlot();

    std::string description = ItemLooks::ShortDescriptionOf(*_currentWeapon);
    if (_currentWeapon->Behaviour() == ProjectileBehaviourType::Bomb) description += " " + Translate("HowToBomb");
    ShowHeading(*_currentWeapon, description);
    _flag->SetSprite(_shopViewSettings->GetFlag(EnumToText(_currentWeapon->Flag())));
    SetupSliders(_currentMode == WeaponStatsMode::Upgrades ? _weaponUpgradeParametersList
                                                           : StatsListOf(_currentWeapon->Behaviour()));
    for (auto& slider : _sliderList) UpdateSlider(*slider);
}

void WeaponStatsPanel::ShowDetails(bool isShown) {
    _statsRoot->SetActive(isShown);
    _aircraftRarity->Object().SetActive(isShown);
    _aircraftGeneration->Object().Parent()->SetActive(isShown);
    _flag->Object().SetActive(isShown);
    _infoButton->SetActive(isShown && _currentPosition != PanelPosition::Right);
}

void WeaponStatsPanel::ShowEmptySlot() {
    _aircraftName->SetTerm("UIEmptySlot");
    _aircraftRarity->SetText("");
    _aircraftRole->SetText("");
    _rarityImage->SetAlpha(0);
}

void WeaponStatsPanel::UpdateSlider(UIStatSlider& slider) const {
    using namespace ItemStatistics;
    const Weapon& weapon = *_currentWeapon;
    ParameterId stat = slider.GetStatType();
    if (stat == ParameterId::Mobility && weapon.Type() == WeaponType::Cannon)
        slider.Setup(stat, ParameterIdMethods::GetLocalizedName(stat, WeaponType::Cannon));
    slider.SetValue(ValueOf(stat, weapon), MaximumOf(stat, weapon.Behaviour(), *_weaponTable),
                    _compareWeapon ? ValueOf(stat, *_compareWeapon) : 0);
}

}  // namespace Corvane::Falvora::UI
