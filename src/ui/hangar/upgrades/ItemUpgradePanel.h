#pragma once

#include "ui/framework/UiStateManager.h"
#include "ui/hangar/statistics/StatsPanel.h"
#include "ui/hangar/upgrades/UpgradePanelBase.h"

namespace Corvane::Falvora::UI {

/// Upgrades what the hangar has selected of one kind of items: its model turns in the middle, and `Stats`, the
/// companion at the right, compares it with what it would be at the next level.
template <class Item, class Stats>
class ItemUpgradePanel : public UpgradePanelBase {
public:
    using Base = UpgradePanelBase;

    void Show(bool animated) override {
        _statsPanel = _stateManager->GetPanel<Stats>(_statsId);
        _statsPanel->SetupPosition(PanelPosition::Right);
        Base::Show(animated);
        Setup(_hangar->*_selection);
        _hangar->LoadItemDoll(_hangar->*_selection);
    }

    void Hide(bool animated) override {
        Base::Hide(animated);
        if (_statsPanel) _statsPanel->CompareWith(nullptr);
    }

protected:
    using Selection = std::shared_ptr<Item> HangarController::*;

    ItemUpgradePanel(Selection selection, UiPanel statsId) : _selection(selection), _statsId(statsId) {}

private:
    void CompareWithLevel(int level) override {
        std::shared_ptr<Item> upgraded = (_hangar->*_selection)->Clone();
        upgraded->SetUpgradeLevel(CurrentGroupId, level);
        _statsPanel->CompareWith(upgraded);
        _statsPanel->UpdateByUpgradeGroup(GroupParameters());
        _statsPanel->UpdateSliders();
    }

    Selection _selection;
    UiPanel _statsId;
    Ref<Stats> _statsPanel;
};

}  // namespace Corvane::Falvora::UI
