#pragma once

#include "data/rooms/RoomManager.h"
#include "ui/framework/UiPanelBehaviour.h"
#include "ui/framework/popups/UIPopupsManager.h"

namespace Corvane::Falvora::UI {

/// The way out of a battle: its button and the back key ask the player whether he wants to leave. Over an open
/// scoreboard the key only closes that.
class MenuPanel : public UiPanelBehaviour {
public:
    using Base = UiPanelBehaviour;
    static constexpr const char* DEFAULT_TITLE_KEY = "UIWarning";
    static constexpr const char* DEFAULT_MESSAGE_KEY = "UIBattleExitText";  // tells what he would lose

    /// How he is asked, and who hears of it.
    struct BehaviourConfig {
        std::string TitleKey = DEFAULT_TITLE_KEY, MessageKey = DEFAULT_MESSAGE_KEY;
        bool ShowTutorialInfo = false;  // leaving is offered as skipping the tutorial
        Callback<> OnShow = {}, OnExit = {}, OnCancel = {};
    };
    static BehaviourConfig DefaultBehaviourConfig() { return {}; }

    static void Describe(Type<MenuPanel>& type);
    void Init(UIPopupsManager& popups, RoomManager& roomManager);

    void OnMenuPressed() { Ask(UiPanel::PopupSelection); }
    void OnMenuPressedTutorial() { Ask(UiPanel::PopupSkipTutorial); }

    void SetStateOverride(BehaviourConfig config);
    void RemoveStateOverride() { SetStateOverride(DefaultBehaviourConfig()); }

    void OnFrame() override;

private:
    void Ask(UiPanel popupType);
    std::string MessageKey() const;
    void Withdraw();
    void OnBattleFinished(const std::shared_ptr<BattleResult>&);
    void OnExitAgree();
    void OnExitCancel() { _behaviourConfig.OnCancel(); }

    Ref<SceneObject> _skipTutorialInfo, _menuButton;
    UIPopupsManager* _popupsManager = nullptr;
    RoomManager* _roomManager = nullptr;
    std::shared_ptr<const PopupData> _popup;  // the last question
    BehaviourConfig _behaviourConfig;
};

}  // namespace Corvane::Falvora::UI
