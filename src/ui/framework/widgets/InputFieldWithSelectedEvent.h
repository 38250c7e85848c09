#pragma once

#include "core/Namespaces.h"
#include "engine/ui/TextField.h"

namespace Corvane::Falvora::UI {

/// A text field that also tells when the player begins to write.
class InputFieldWithSelectedEvent : public TextField {
public:
    using Base = TextField;

    Event<> OnSelected;

    void OnSelect() override {
        Base::OnSelect();
        OnSelected();
    }
};

}  // namespace Corvane::Falvora::UI
