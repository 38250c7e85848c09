#pragma once

#include <algorithm>

#include "core/Namespaces.h"
#include "engine/scene/Component.h"
#include "engine/scene/Time.h"
#include "engine/ui/PointerEvents.h"

namespace Corvane::Falvora::UI {

/// What has just come up isn't answered unread: for a moment fingers and gamepads reach neither its object nor anything
/// below, but only what lies behind, such as a popup's veil.
class DeafAtFirst : public Component, public IHitFilter {
public:
    bool AllowsHit(Vector2) const override { return _seenSeconds >= DeafSeconds; }

    void OnEnable() override { _seenSeconds = 0; }
    /// Nobody reads while a frame takes long.
    void OnFrame() override { _seenSeconds += std::min(Time::UnscaledDelta(), Time::LongestFrame); }

private:
    static constexpr float DeafSeconds = 0.4f;

    float _seenSeconds = 0;
};

}  // namespace Corvane::Falvora::UI
