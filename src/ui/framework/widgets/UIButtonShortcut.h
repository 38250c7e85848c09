#pragma once

#include "core/Namespaces.h"
#include "engine/base/NameId.h"

namespace Corvane::Falvora::UI {

/// Lets one of the named buttons of "settings/Controls" press the button on its object, wherever a finger could. The
/// same controls fire and drop flares, so what comes up in mid-fight should be `DeafAtFirst`.
class UIButtonShortcut : public Component {
public:
    static void Describe(Type<UIButtonShortcut>& type);

    void OnEnable() override { _isPressed = false; }
    void OnFrame() override;
    /// Only now, when all have looked: one press must not also reach what its click uncovers.
    void OnLateFrame() override;

private:
    bool IsUncovered() const;

    NameId _control;
    bool _isPressed = false;
};

}  // namespace Corvane::Falvora::UI
