#pragma once

#include "core/Namespaces.h"
#include "ui/battle/controls/ScreenMirroring.h"

namespace Corvane::Falvora::UI {

/// For what stands among the weapons and has no button of its own: it changes sides with them.
class KeepsItsEdge : public Component {
public:
    void OnStart() override {
        if (IsStickOnTheRight()) ReflectOnAnchor(Rect::Of(Object()));
    }
};

}  // namespace Corvane::Falvora::UI
