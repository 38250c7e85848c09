#pragma once

#include "engine/ui/Sprite.h"
#include "ui/battle/feeds/EventLogLine.h"

namespace Corvane::Falvora::UI {

/// Who has shot down whom, and with what.
class KillLogLine : public EventLogLine {
public:
    using Base = EventLogLine;
    static void Describe(Type<KillLogLine>& type);

    void Setup(const std::string& killer, SpriteRef weapon, const std::string& victim, bool killerIsAlly,
               bool victumIsAlly);

private:
    Ref<Text> _killer;
    Ref<Image> _killIcon;
};

}  // namespace Corvane::Falvora::UI
