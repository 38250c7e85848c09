#pragma once

namespace Corvane::Falvora {

/// Lets scenes and templates name the components of this area.
void AddCoreTypes();

}  // namespace Corvane::Falvora
