#pragma once

#include "data/tables/AircraftTable.h"
#include "presentation/hangar/HangarController.h"
#include "ui/framework/ShopViewSettings.h"
#include "ui/hangar/statistics/StatsPanel.h"

namespace Corvane::Falvora::UI {

/// Describes the aircraft that stands in the hangar, against the best of all aircraft.
class AircraftStatsPanel : public StatsPanel {
public:
    using Base = StatsPanel;
    static void Describe(Type<AircraftStatsPanel>& type);
    void Init(HangarController& hangar, ShopViewSettings& viewSettings, AircraftTable& aircraftTable);

    // Which statistics it shows, from the next frame on.
    void SetDefaultsSetup();
    void UpdateByUpgradeGroup(const std::vector<ParameterId>& groupParameters);

    /// None: with nothing.
    void CompareWith(std::shared_ptr<Aircraft> aircraft);
    void UpdateSliders();
    /// Opens or closes the long description.
    void SwitchDescription();

    /// It leaves the upgrade panel's side at once.
    bool HasAnimations() const override;
    void OnFrame() override;

private:
    void OnMoved() override;
    void UpdateSlider(UIStatSlider& slider) const;

    Ref<CanvasGroup> _canvasGroup;  // hides it beside an empty platform
    Ref<Image> _flagIcon;
    Ref<SceneObject> _popup;
    Ref<Text> _description;

    Ref<Unit> _currentUnit;  // as last drawn
    std::shared_ptr<Aircraft> _currentAircraft, _compareAircraft;
    bool _updateOnce = false;

    HangarController* _hangarController = nullptr;
    ShopViewSettings* _viewSettings = nullptr;
    AircraftTable* _aircraftTable = nullptr;
};

}  // namespace Corvane::Falvora::UI
