#pragma once

#include "ui/framework/UiPanelBehaviour.h"

namespace Corvane::Falvora::UI {

class UIPopupsManager;

/// A panel that opens by itself when the player comes to the hub, and has something to finish when he leaves it: the
/// back key does the same as its button.
class ArrivalPanel : public UiPanelBehaviour {
public:
    using Base = UiPanelBehaviour;
    static void Describe(Type<ArrivalPanel>& type);
    void Init(UIPopupsManager& popups) { _popups = &popups; }

    void GoBack();

    void OnFrame() override;

protected:
    /// Once, when the way back has begun.
    virtual void OnLeft() {}

private:
    UIPopupsManager* _popups = nullptr;
};

}  // namespace Corvane::Falvora::UI
