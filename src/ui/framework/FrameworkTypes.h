#pragma once

namespace Corvane::Falvora {

/// Lets scenes and templates name the components of this area.
void AddFrameworkTypes();

}  // namespace Corvane::Falvora
