#pragma once

#include "core/Namespaces.h"
#include "engine/base/NameId.h"

namespace Corvane::Falvora::UI {

/// Lets one of the named buttons of "settings/Controls" press the button on its object, wherever a finger could.
class UIButtonShortcut : public Component {
public:
    static void Describe(Type<UIButtonShortcut>& type);

    void OnEnable() override;
    void OnFrame() override;
    /// Only now, when all have looked: one press must not also reach what its click uncovers.
    void OnLateFrame() override;

private:
    /// The same controls fire and drop flares: what comes up in mid-fight is not answered unread.
    static constexpr float DeafSeconds = 0.5f;

    bool IsUncovered() const;

    NameId _control;
    float _shownAt = 0;
    bool _isPressed = false;
};

}  // namespace Corvane::Falvora::UI
