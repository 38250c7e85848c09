#include "ui/hangar/statistics/AircraftStatsPanel.h"

#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/framework/UiStateManager.h"
#include "ui/hangar/statistics/ItemStatistics.h"
#include "units/Unit.h"

namespace Corvane::Falvora::UI {

void AircraftStatsPanel::Describe(Type<AircraftStatsPanel>& type) {
    using Self = AircraftStatsPanel;
    type.Fields<&Self::_canvasGroup, &Self::_flagIcon, &Self::_popup, &Self::_description>();
    type.Operations<&Self::SwitchDescription>();
}

void AircraftStatsPanel::Init(HangarController& hangar, ShopViewSettings& viewSettings, AircraftTable& aircraftTable) {
    _hangarController = &hangar;
    _viewSettings = &viewSettings;
    _aircraftTable = &aircraftTable;
}

void AircraftStatsPanel::SetDefaultsSetup() {
    UpdateByUpgradeGroup(ItemStatistics::OfAircraft());
}

void AircraftStatsPanel::UpdateByUpgradeGroup(const std::vector<ParameterId>& groupParameters) {
    SetupSliders(ItemStatistics::Showable(groupParameters));
    _updateOnce = true;
}

void AircraftStatsPanel::CompareWith(std::shared_ptr<Aircraft> aircraft) {
    _compareAircraft = std::move(aircraft);
    UpdateSliders();
}

void AircraftStatsPanel::SwitchDescription() {
    _popup->SetActive(!_popup->IsActiveSelf());
}

bool AircraftStatsPanel::HasAnimations() const {
    return Base::HasAnimations() && _stateManager->CurrentState() != UiPanel::AircraftUpgrade;
}

/// The page he comes from still counts as the current one.
void AircraftStatsPanel::OnMoved() {
    _infoButton->SetActive(_currentPosition == PanelPosition::Left &&
                           _stateManager->CurrentState() == UiPanel::AircraftUpgrade);
}

void AircraftStatsPanel::OnFrame() {
    Unit* unit = _hangarController->CurrentUnit();
    _canvasGroup->SetAlpha(unit ? 1 : 0);
    if (!unit || !unit->Initialized()) return;
    if (!_updateOnce && unit == _currentUnit.Get() && _hangarController->SelectedAircraft == _currentAircraft) return;
    _currentUnit = unit;
    _currentAircraft = _hangarController->SelectedAircraft;
    _updateOnce = false;
    UpdateSliders();
}

void AircraftStatsPanel::UpdateSliders() {
    if (!_currentAircraft) return;
    ShowHeading(*_currentAircraft, _currentAircraft->Role());
    _description->SetText(_currentAircraft->LongDescription());
    _flagIcon->SetSprite(_viewSettings->GetFlag(EnumToText(_currentAircraft->Flag())));
    for (auto& slider : _sliderList) UpdateSlider(*slider);
    _infoButton->SetActive(_currentPosition == PanelPosition::Left &&
                           _stateManager->CurrentState() == UiPanel::AircraftHangar);
    _popup->SetActive(false);
}

void AircraftStatsPanel::UpdateSlider(UIStatSlider& slider) const {
    using namespace ItemStatistics;
    ParameterId stat = slider.GetStatType();
    slider.SetValue(ValueOf(stat, *_currentAircraft), MaximumOf(stat, *_aircraftTable),
                    _compareAircraft ? ValueOf(stat, *_compareAircraft) : 0);
}

}  // namespace Corvane::Falvora::UI
