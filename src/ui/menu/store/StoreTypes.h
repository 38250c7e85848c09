#pragma once

namespace Corvane::Falvora {

/// Lets templates name the components of the bank and of the special offers.
void AddStoreTypes();

}  // namespace Corvane::Falvora
