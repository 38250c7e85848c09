#pragma once

#include "ui/framework/UiStateManager.h"

namespace Corvane::Falvora::UI {

/// Marks a panel that takes the whole screen.
class FullPage : public Component {};

/// Dims the hangar behind such panels. It is one for all of them, or the hangar would flash up between two.
class PageBackdrop : public Component {
public:
    void Init(UiStateManager& stateManager);

private:
    void OnStateChanging(UiPanel, UiPanel next);
    void ShowFor(UiPanel next);

    UiStateManager* _stateManager = nullptr;
    bool _isShown = false;
};

}  // namespace Corvane::Falvora::UI
