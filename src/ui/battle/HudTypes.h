#pragma once

namespace Corvane::Falvora {

/// Lets templates name the instruments, sights and weapon buttons of the battle display.
void AddHudTypes();

}  // namespace Corvane::Falvora
