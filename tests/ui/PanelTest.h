#pragma once

#include "core/ITutorialTriggers.h"
#include "data/tables/TablesManager.h"
#include "services/quests/QuestService.h"
#include "tests/TestGame.h"
#include "tutorial/TutorialService.h"
#include "ui/framework/UiStateManager.h"
#include "ui/framework/UiStateManagersContainer.h"
#include "ui/framework/loading/ScreenFade.h"
#include "ui/framework/popups/UIPopupsManager.h"

namespace Corvane::Falvora {

/// One that may fail when it is shown.
class TestPanel : public UiPanelBehaviour {
public:
    using Base = UiPanelBehaviour;
    static void Describe(Type<TestPanel>& type) { type.Fields<&TestPanel::isBroken>(); }

    bool isBroken = false;

    void Show(bool animated) override {
        if (isBroken) throw InvalidOperationError("This panel can't be shown");
        Base::Show(animated);
    }
};

class TestStateManager : public UiStateManager {
public:
    using Base = UiStateManager;
    void OnCreate() override { SetRootState(UiPanel::MainMenu); }
};

/// All services, and a scene with a few plain panels and the game's popups; see tests/ui/assets/panels/Interface.xml.
class PanelTest : public GameTest {
protected:
    UiStateManager& OpenPanels() {
        static const bool isFirst = [] {
            KnownTypes::Add<TestPanel, TestStateManager>();
            GameAssets().AddFolder("tests/ui/assets");
            return true;
        }();
        static_cast<void>(isFirst);
        input.Resize({1280, 720});
        Open("panels/Scene");
        Get<UiStateManager>().ChangeState(UiPanel::MainMenu, UiStateSwitchMode::Instant);
        return Get<UiStateManager>();
    }

    /// Goes there at once.
    void GoTo(UiPanel panel, bool saveCurrent = true) {
        panels.ChangeState(panel, UiStateSwitchMode::Instant, saveCurrent);
    }
    bool IsSeen(UiPanel panel) { return panels.GetPanel(panel).Object().IsActive(); }
    void Wait(float seconds) {
        for (float passed = 0; passed < seconds; passed += 0.05f) world.Frame(0.05f);
    }
    void PressBack() {
        input.KeyDown(Key::Escape);
        world.Frame();
        input.KeyUp(Key::Escape);
        world.Frame();
    }

    UiStateManager& panels = OpenPanels();
    UIPopupsManager& popups = Get<UIPopupsManager>();
};

}  // namespace Corvane::Falvora
