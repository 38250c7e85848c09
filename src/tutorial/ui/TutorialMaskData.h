#pragma once

#include <string>

#include "core/Namespaces.h"

namespace Corvane::Falvora::Tutorial {

/// How a message points at a button.
struct TutorialMaskData {
    std::string SpriteName;    // the window's shape; the panel's first if it has none of that name
    Vector2 SizeDelta{0};      // by which the window is larger than the button
    Vector2 PositionDelta{0};  // from the button's middle, in canvas units
    bool LockerActive = true;  // nothing but the window can be touched
};

}  // namespace Corvane::Falvora::Tutorial
