#pragma once

#include "engine/Forward.h"
#include "engine/scene/Component.h"

// The game's areas. A type is declared in the area that it belongs to and can be
// used by its plain name everywhere in the game. Include this before opening one.
#pragma clang diagnostic ignored "-Winline-namespace-reopened-noninline"

namespace Corvane {
using namespace Kite;

/// The flight model.
inline namespace Aldrix {}

namespace Falvora {
inline namespace Utilities {
inline namespace Extensions {}
}  // namespace Utilities
inline namespace Model {}
inline namespace Services {}
inline namespace Units {}
inline namespace Battle {}
inline namespace Effects {}
inline namespace Sound {}
inline namespace UI {}
inline namespace Tutorial {}
}  // namespace Falvora
}  // namespace Corvane
