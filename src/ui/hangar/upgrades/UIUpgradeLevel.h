#pragma once

#include "core/Namespaces.h"

namespace Corvane::Falvora::UI {

class UpgradePanelBase;

/// One level of an upgrade group: reached, the next one, or locked behind that.
class UIUpgradeLevel : public Component {
public:
    static void Describe(Type<UIUpgradeLevel>& type);

    /// `number` counts from 0.
    void Setup(bool complete, bool locked, bool current, int number, int group, UpgradePanelBase& main);
    /// Of its number.
    void SetAlpha(float alpha);
    void SetSelected(bool isSelected) { _selection->SetActive(isSelected); }
    void OnSelected();

    bool Current = false;  // it is the next one

private:
    Ref<SceneObject> _backgroundComplete, _complete, _lock, _selection;
    Ref<Text> _number;

    bool _levelComplete = false, _locked = false;
    int _levelNumber = 0, _groupNumber = 0;
    Ref<UpgradePanelBase> _mainPanel;
};

}  // namespace Corvane::Falvora::UI
