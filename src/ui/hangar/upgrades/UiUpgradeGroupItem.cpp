#include "ui/hangar/upgrades/UiUpgradeGroupItem.h"

#include "core/scene/SceneObjectUtils.h"
#include "engine/keeping/Localization.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "ui/hangar/upgrades/UpgradePanelBase.h"

namespace Corvane::Falvora::UI {

void UiUpgradeGroupItem::Describe(Type<UiUpgradeGroupItem>& type) {
    using Self = UiUpgradeGroupItem;
    type.Fields<&Self::_icon, &Self::_groupNameText, &Self::_toggle, &Self::_levelItem, &Self::_levelsContainer>();
}

void UiUpgradeGroupItem::OnValidate() {
    if (!_toggle) _toggle = Get<Kite::Toggle>();
}

void UiUpgradeGroupItem::OnCreate() {
    _toggle->OnValueChanged.Subscribe(this, &UiUpgradeGroupItem::OnToggleValueChanged);
}

void UiUpgradeGroupItem::Setup(const ShopViewSettings& viewSettings, const ItemModel& item,
                               const std::string& groupName, int groupId, UpgradePanelBase& mainPanel) {
    _upgradePanel = &mainPanel;
    GroupId = groupId;
    Object().SetName(groupName);
    _icon->SetSprite(viewSettings.GetShopIcon(groupName));
    const std::string* name = Localization::Current().Find("Upgrades" + groupName);
    _groupNameText->SetText(name && !name->empty() ? *name : groupName);

    const auto* steps = item.StaticData()->UpgradeChances.Find(groupId);
    auto pips =
        SceneObjectUtils::SetElementList(steps ? int(steps->size()) : 0, _levelsContainer.Get(), _levelItem.Get());
    _items.assign(pips.begin(), pips.end());
    UpdateLevels(item);
}

void UiUpgradeGroupItem::UpdateLevels(const ItemModel& item) {
    int level = item.GetUpgradeLevel(GroupId);
    for (int n = 0; n < std::ssize(_items); ++n)
        _items[n]->Setup(n < level, level < n, n == level, n, GroupId, *_upgradePanel);
}

void UiUpgradeGroupItem::SetSelected(bool isSelected) {
    _toggle->SetOnSilently(isSelected);
    for (auto& pip : _items) pip->SetSelected(isSelected && pip->Current);
}

void UiUpgradeGroupItem::OnToggleValueChanged(bool isSelected) {
    if (isSelected) OnItemSelected(*this);
    SetSelected(isSelected);
}

}  // namespace Corvane::Falvora::UI
