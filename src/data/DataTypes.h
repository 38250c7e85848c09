#pragma once

namespace Corvane::Falvora {

/// Lets scenes and templates name the components of this area.
void AddDataTypes();

}  // namespace Corvane::Falvora
