#pragma once

namespace Kite {

/// Lets scenes and templates name the engine's components. Call it once, before anything is loaded.
void AddEngineTypes();

}  // namespace Kite
