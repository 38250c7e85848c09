#pragma once

#include "ui/framework/UiPanelBehaviour.h"
#include "ui/hangar/upgrades/ShopItem.h"

namespace Corvane::Falvora::UI {

/// Sells packs of the upgrade points that the player has just found to be too few.
class UpgradePointsPurchasePanel : public UiPanelBehaviour {
public:
    using Base = UiPanelBehaviour;
    static void Describe(Type<UpgradePointsPurchasePanel>& type);
    void Init(IStaticDataAccessor& server, PlayerProfile& profile, ShopViewSettings& settings);

    /// Before it is shown.
    void SetUpgradePoints(std::shared_ptr<const UpgradePoints> upgradePoints) {
        _upgradePoints = std::move(upgradePoints);
    }
    void Show(bool animated) override;
    void GoBack();

private:
    void UpdatePanel();
    void ShowOwned();

    Ref<ShopItemUpgradePoints> _shopItemReference;
    Ref<SceneObject> _shopContent;
    std::vector<int> _upgradePointsSets;  // the sizes of the packs
    Ref<Image> _mainPointsIcon, _smallPointsIcon;
    Ref<Text> _upgradePointsText;

    std::shared_ptr<const UpgradePoints> _upgradePoints;
    IStaticDataAccessor* _staticServer = nullptr;
    PlayerProfile* _profile = nullptr;
    ShopViewSettings* _settings = nullptr;
};

}  // namespace Corvane::Falvora::UI
