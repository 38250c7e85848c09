#pragma once

#include "data/tables/WeaponTable.h"
#include "presentation/hangar/HangarController.h"
#include "ui/framework/ShopViewSettings.h"
#include "ui/hangar/statistics/StatsPanel.h"

namespace Corvane::Falvora::UI {

enum class WeaponStatsMode { StatsList, Upgrades };

/// Describes the hangar's selected weapon, against the best of those that behave like it.
class WeaponStatsPanel : public StatsPanel {
public:
    using Base = StatsPanel;
    static void Describe(Type<WeaponStatsPanel>& type);
    void Init(HangarController& hangar, WeaponTable& weaponTable, ShopViewSettings& viewSettings);

    /// Shows what counts for its kind, from the next frame on.
    void UpdateByWeapon() { _currentMode = WeaponStatsMode::StatsList; }
    /// Shows what the group improves, at once.
    void UpdateByUpgradeGroup(const std::vector<ParameterId>& groupParameters);
    /// Counts when the bars are next drawn. None: with nothing.
    void CompareWith(std::shared_ptr<Weapon> weapon) { _compareWeapon = std::move(weapon); }
    void UpdateSliders();
    /// What the weapon is good for, in a bubble at the info button.
    void ShowHint();

    /// It leaves the upgrade panel's side at once.
    bool HasAnimations() const override;
    void OnEnable() override { _cachedMode.reset(); }
    void OnFrame() override;

private:
    void ShowEmptySlot();
    void ShowDetails(bool isShown);
    void UpdateSlider(UIStatSlider& slider) const;

    Ref<Image> _flag;

    std::shared_ptr<Weapon> _currentWeapon, _compareWeapon;
    std::vector<ParameterId> _weaponUpgradeParametersList;
    WeaponStatsMode _currentMode = WeaponStatsMode::StatsList;
    std::optional<WeaponStatsMode> _cachedMode;  // as last drawn

    HangarController* _hangarController = nullptr;
    WeaponTable* _weaponTable = nullptr;
    ShopViewSettings* _shopViewSettings = nullptr;
};

}  // namespace Corvane::Falvora::UI
