#pragma once

#include <vector>

#include "core/UiPanel.h"

namespace Corvane::Falvora::UI {

class UiStateManager;

/// Base of every screen, popup and overlay. The scene's state manager makes it from its template when it is first
/// needed, and shows and hides it. What has a PanelTween moves in and out; put one on the panel's own object, so that
/// all of it is gone in the end.
class UiPanelBehaviour : public Component {
public:
    static void Describe(Type<UiPanelBehaviour>& type);
    void InitUiManager(UiStateManager* stateManager) { _stateManager = stateManager; }

    UiPanel Id = UiPanel::Undefined;
    std::vector<UiPanel> AdditionalPanels;  // shown and hidden with it

    /// Shown by intention, whatever still moves.
    bool Shown() const { return _shown; }
    virtual bool HasAnimations() const { return !_tweeners.empty(); }
    virtual float GetAnimationDuration() const;
    virtual void Show(bool animated);
    /// Tells so at once, also while it still moves out.
    virtual void Hide(bool animated);
    virtual bool IsAnimating() const;
    virtual void PlayHideAnimation();
    virtual void PlayShowAnimation();

    /// What counts in place of its own; `NotSet` takes it back. The state manager puts it into order when asked to.
    void SetPriorityOverride(UiPanelPriority priority) { _priorityOverride = priority; }
    UiPanelPriority Priority() const {
        return _priorityOverride == UiPanelPriority::NotSet ? _priority : _priorityOverride;
    }

    Event<UiPanelBehaviour&> OnPanelShown;
    Event<UiPanelBehaviour&> OnPanelHidden;

    void OnCreate() override;

protected:
    void SetHiddenState();

    UiStateManager* _stateManager = nullptr;  // of its scene

private:
    std::vector<Ref<PanelTween>> _tweeners;
    UiPanelPriority _priority = UiPanelPriority::Default;
    bool _shown = false;
    UiPanelPriority _priorityOverride = UiPanelPriority::NotSet;
};

}  // namespace Corvane::Falvora::UI
