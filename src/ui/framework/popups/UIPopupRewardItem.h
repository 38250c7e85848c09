#pragma once

#include "ui/framework/ShopViewSettings.h"
#include "ui/framework/UiStateManager.h"
#include "ui/framework/popups/HintPosition.h"

namespace Corvane::Falvora::UI {

/// One cell of the reward popup. Pressed, it explains what the reward is good for.
class UIPopupRewardItem : public Component {
public:
    static void Describe(Type<UIPopupRewardItem>& type);
    void Init(TablesManager& tables, ShopViewSettings& shopSettings, UiStateManager& stateManager);

    /// A faded one is half as bright and bears a sign that it isn't to be had.
    void Setup(std::shared_ptr<Reward> reward, bool faded = false);
    void ShowHint();

    void OnStart() override { Show(); }

private:
    void Show();

    Ref<Image> _icon;
    Ref<Text> _name, _count;
    Ref<Image> _currency;
    Ref<SceneObject> _disabledSign;
    bool _dynamicHintPosition = false;
    HintPosition _hintPosition = HintPosition::Bottom;

    TablesManager* _tables = nullptr;
    ShopViewSettings* _shopSettings = nullptr;
    UiStateManager* _stateManager = nullptr;
    std::shared_ptr<Reward> _reward;
    bool _fade = false;
};

}  // namespace Corvane::Falvora::UI
