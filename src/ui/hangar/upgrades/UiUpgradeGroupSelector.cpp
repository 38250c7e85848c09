#include "ui/hangar/upgrades/UiUpgradeGroupSelector.h"

#include "core/scene/SceneObjectUtils.h"
#include "engine/ui/Toggle.h"
#include "ui/hangar/upgrades/UpgradePanelBase.h"

namespace Corvane::Falvora::UI {

void UiUpgradeGroupSelector::Describe(Type<UiUpgradeGroupSelector>& type) {
    type.Fields<&UiUpgradeGroupSelector::_itemReference, &UiUpgradeGroupSelector::_toggleGroup>();
}

void UiUpgradeGroupSelector::OnValidate() {
    if (!_toggleGroup) _toggleGroup = Get<ToggleGroup>();
}

void UiUpgradeGroupSelector::Setup(const ShopViewSettings& viewSettings, std::shared_ptr<const ItemModel> item,
                                   UpgradePanelBase& mainPanel) {
    if (!item) return;
    _currentItem = std::move(item);
    _upgradePanel = &mainPanel;
    const auto& groups = _currentItem->StaticData()->ParameterGroupIds;
    auto tabs = SceneObjectUtils::SetElementList(int(groups.Count()), &Object(), _itemReference.Get());
    _itemsList.assign(tabs.begin(), tabs.end());
    size_t index = 0;
    for (auto& [name, id] : groups) {
        UiUpgradeGroupItem& tab = *tabs[index++];
        tab.Setup(viewSettings, *_currentItem, name, id, mainPanel);
        tab.Toggle().SetGroup(_toggleGroup.Get());
        tab.OnItemSelected.Clear();
        tab.OnItemSelected.Subscribe(this, &UiUpgradeGroupSelector::OnItemSelected);
    }
    SelectCutrrentItem();
}

void UiUpgradeGroupSelector::SelectCutrrentItem() {
    auto current = std::ranges::find(_itemsList, _upgradePanel->CurrentGroupId, &UiUpgradeGroupItem::GroupId);
    if (current != _itemsList.end()) OnItemSelected(**current);
}

void UiUpgradeGroupSelector::SelectFirstItem() {
    if (!_itemsList.empty()) OnItemSelected(*_itemsList.front());
}

void UiUpgradeGroupSelector::UpdateItems() {
    for (auto& tab : _itemsList) {
        bool isCurrent = tab->GroupId == _upgradePanel->CurrentGroupId;
        tab->UpdateLevels(*_currentItem);
        tab->SetSelected(isCurrent);
        if (isCurrent) _selectedItem = tab;
    }
}

void UiUpgradeGroupSelector::OnItemSelected(UiUpgradeGroupItem& item) {
    _selectedItem = &item;
    OnGroupSelected(item.GroupId);
}

}  // namespace Corvane::Falvora::UI
