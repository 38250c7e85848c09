#pragma once

namespace Corvane::Falvora {

/// Lets templates name the components of quests, profile, news and regular rewards.
void AddProgressTypes();

}  // namespace Corvane::Falvora
