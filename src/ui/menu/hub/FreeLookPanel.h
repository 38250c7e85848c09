#pragma once

#include "presentation/hangar/HangarCartSystem.h"
#include "ui/framework/UiPanelBehaviour.h"

namespace Corvane::Falvora::UI {

/// Leaves the player alone with his aircraft, to walk round it.
class FreeLookPanel : public UiPanelBehaviour {
public:
    using Base = UiPanelBehaviour;
    void Init(HangarCartSystem& cartSystem) { _cartSystem = &cartSystem; }

    void Show(bool animated) override {
        Base::Show(animated);
        _cartSystem->SetCartsHidden(true);
    }

private:
    HangarCartSystem* _cartSystem = nullptr;
};

}  // namespace Corvane::Falvora::UI
