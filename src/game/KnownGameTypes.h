#pragma once

namespace Corvane::Falvora {

/// Lets scenes, templates and settings name the game's components. Call it once, before anything is loaded.
void AddKnownGameTypes();

}  // namespace Corvane::Falvora
