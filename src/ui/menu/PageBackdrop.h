#pragma once

#include "ui/framework/UiStateManager.h"

namespace Corvane::Falvora::UI {

/// Marks a panel that takes the whole screen.
class FullPage : public Component {
public:
    static void Describe(Type<FullPage>& type) { type.Fields<&FullPage::hasStage>(); }

    bool hasStage = false;  // something else than the hangar stands behind it
};

/// Dims the hangar behind such panels. It is one for all of them, or the hangar would flash up between two.
class PageBackdrop : public Component {
public:
    void Init(UiStateManager& stateManager);

private:
    void OnStateChanging(UiPanel, UiPanel next);
    void OnStateChanged(UiPanel, UiPanel);
    void SetShown(bool isShown);

    UiStateManager* _stateManager = nullptr;
    Ref<FullPage> _page;  // the current panel, or the next one
    bool _isShown = false;
    bool _isInstant = false;  // the panels change at once, too
};

}  // namespace Corvane::Falvora::UI
