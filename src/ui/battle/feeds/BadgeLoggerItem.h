#pragma once

#include <string>

#include "core/Namespaces.h"
#include "engine/ui/Sprite.h"

namespace Corvane::Falvora::UI {

/// A badge that waits to be shown.
struct BadgeLoggerItem {
    std::string Text;
    SpriteRef Icon;
    int Score = 0;
};

}  // namespace Corvane::Falvora::UI
