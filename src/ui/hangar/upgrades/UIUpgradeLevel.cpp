#include "ui/hangar/upgrades/UIUpgradeLevel.h"

#include "engine/ui/Text.h"
#include "ui/hangar/upgrades/UpgradePanelBase.h"

namespace Corvane::Falvora::UI {

static constexpr float LockedAlpha = 0.3f;

void UIUpgradeLevel::Describe(Type<UIUpgradeLevel>& type) {
    using Self = UIUpgradeLevel;
    type.Fields<&Self::_backgroundComplete, &Self::_complete, &Self::_lock, &Self::_selection, &Self::_number>();
    type.Operations<&Self::OnSelected>();
}

void UIUpgradeLevel::Setup(bool complete, bool locked, bool current, int number, int group, UpgradePanelBase& main) {
    _levelComplete = complete;
    _locked = locked;
    Current = current;
    _levelNumber = number;
    _groupNumber = group;
    _mainPanel = &main;

    _number->SetText(std::to_string(number + 1));
    SetAlpha(locked ? LockedAlpha : 1);
    _lock->SetActive(locked);
    _backgroundComplete->SetActive(complete);
    _complete->SetActive(complete);
    SetSelected(false);
}

void UIUpgradeLevel::SetAlpha(float alpha) {
    _number->SetAlpha(alpha);
}

void UIUpgradeLevel::OnSelected() {
    if (_locked) return;
    if (_levelComplete) return _mainPanel->OnGroupSelected(_groupNumber);
    _mainPanel->OnLevelSelected(_groupNumber, _levelNumber);
    SetSelected(true);
}

}  // namespace Corvane::Falvora::UI
