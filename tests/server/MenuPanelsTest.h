#pragma once

#include "engine/ui/Control.h"
#include "tests/server/MenuTest.h"

namespace Corvane::Falvora {

/// Reads and taps whatever the menu's open panels show. Between two taps no frame passes unless the test lets
/// one, so the server has not answered yet.
class MenuPanelsTest : public MenuTest {
protected:
    template <class T = UiPanelBehaviour>
    T& GoTo(UiPanel id) {
        Panels().ChangeState(id, UiStateSwitchMode::Instant);
        run->Wait(0.5f);
        return *Panels().GetPanel<T>(id);
    }
    /// The active object of that name, or none; "Cards/Anvil" walks down from it.
    SceneObject* Seen(std::string_view path) {
        size_t slash = path.find('/');
        for (Rect* rect : Panels().Object().GetAllBelow<Rect>()) {
            if (rect->Object().Name() != path.substr(0, slash)) continue;
            SceneObject* found =
                slash == path.npos ? &rect->Object() : rect->Object().FindChild(path.substr(slash + 1));
            if (found && found->IsActive()) return found;
        }
        return nullptr;
    }
    template <class T>
    T& On(std::string_view path) {
        T* found = Seen(path) ? Seen(path)->GetBelow<T>() : nullptr;
        if (!found) throw InvalidOperationError(std::string(path) + " is not on the screen");
        return *found;
    }
    std::string Read(std::string_view path) { return ToUtf8(MarkedText::Parse(On<Text>(path).GetText()).characters); }
    void Tap(std::string_view path) { run->Tap(On<Button>(path)); }
    /// To the question that the last tap has raised.
    void Agree() {
        run->Frame();
        Tap("Buttons/Yes");
    }
    void CloseMessages() {
        for (run->Frame(); run->Popups().AnyActivePopups(); run->Frame()) run->Popups().HideCurrentPopup();
        run->Wait(0.3f);
    }

    UiStateManager& Panels() { return *run->Panels(); }
};

}  // namespace Corvane::Falvora
