#pragma once

#include "ui/hangar/upgrades/UiUpgradeGroupItem.h"

namespace Corvane::Falvora::UI {

/// The tabs of an item's upgrade groups, in the order of its definition; they are its object's children.
class UiUpgradeGroupSelector : public Component {
public:
    static void Describe(Type<UiUpgradeGroupSelector>& type);

    /// Chooses the panel's current group. Nothing without an item.
    void Setup(const ShopViewSettings& viewSettings, std::shared_ptr<const ItemModel> item,
               UpgradePanelBase& mainPanel);
    void SelectCutrrentItem();
    void SelectFirstItem();
    /// Shows the item's levels, and the panel's current group as the chosen one.
    void UpdateItems();
    int SelectedGroupId() const { return _selectedItem->GroupId; }

    Event<int> OnGroupSelected;

    void OnValidate() override;

private:
    void OnItemSelected(UiUpgradeGroupItem& item);

    Ref<UiUpgradeGroupItem> _itemReference;
    Ref<ToggleGroup> _toggleGroup;
    Ref<UiUpgradeGroupItem> _selectedItem;
    std::vector<Ref<UiUpgradeGroupItem>> _itemsList;
    std::shared_ptr<const ItemModel> _currentItem;
    Ref<UpgradePanelBase> _upgradePanel;
};

}  // namespace Corvane::Falvora::UI
