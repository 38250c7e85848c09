#pragma once

#include "data/items/ItemModel.h"
#include "engine/ui/Toggle.h"
#include "ui/framework/ShopViewSettings.h"
#include "ui/hangar/upgrades/UIUpgradeLevel.h"

namespace Corvane::Falvora::UI {

/// The tab of one upgrade group, with a pip for each of its levels.
class UiUpgradeGroupItem : public Component {
public:
    static void Describe(Type<UiUpgradeGroupItem>& type);

    void Setup(const ShopViewSettings& viewSettings, const ItemModel& item, const std::string& groupName, int groupId,
               UpgradePanelBase& mainPanel);
    void UpdateLevels(const ItemModel& item);
    /// With the frame of its next level; tells nobody.
    void SetSelected(bool isSelected);
    Kite::Toggle& Toggle() const { return *_toggle; }

    Event<UiUpgradeGroupItem&> OnItemSelected;
    int GroupId = 0;

    void OnValidate() override;
    void OnCreate() override;

private:
    void OnToggleValueChanged(bool isSelected);

    Ref<Image> _icon;
    Ref<Text> _groupNameText;
    Ref<Kite::Toggle> _toggle;
    Ref<UIUpgradeLevel> _levelItem;
    Ref<SceneObject> _levelsContainer;
    std::vector<Ref<UIUpgradeLevel>> _items;
    Ref<UpgradePanelBase> _upgradePanel;
};

}  // namespace Corvane::Falvora::UI
