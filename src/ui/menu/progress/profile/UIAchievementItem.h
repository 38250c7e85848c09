#pragma once

#include "data/BattleEvent.h"
#include "engine/scene/Component.h"
#include "ui/framework/ShopViewSettings.h"

namespace Corvane::Falvora::UI {

class UiStateManager;

/// A badge, and how often the player has earned it. Pressed, it tells what for.
class UIAchievementItem : public Component {
public:
    static void Describe(Type<UIAchievementItem>& type);
    void Init(UiStateManager& stateManager) { _stateManager = &stateManager; }

    void Setup(BattleEvent badge, int value, const ShopViewSettings& viewSettings);
    void ShowHint();

private:
    Ref<Image> _icon;
    Ref<Text> _nameText, _countText;

    BattleEvent _badge = BattleEvent::Kill;
    UiStateManager* _stateManager = nullptr;
};

}  // namespace Corvane::Falvora::UI
