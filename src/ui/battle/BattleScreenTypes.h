#pragma once

namespace Corvane::Falvora {

/// Lets scenes and templates name the battle's screens and feeds.
void AddBattleScreenTypes();

}  // namespace Corvane::Falvora
