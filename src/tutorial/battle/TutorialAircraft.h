#pragma once

#include <memory>

#include "data/tables/TablesManager.h"

namespace Corvane::Falvora::Tutorial::TutorialUtils {

/// What the player flies in his first battle: a rocket pod in slot 1, guided missiles in slot 2.
std::shared_ptr<Aircraft> GetPlayerAircraft(TablesManager& tablesManager);
/// The one that he learns to chase.
std::shared_ptr<Aircraft> GetEnemyAircraft(TablesManager& tablesManager);
void PaintAircraft(Aircraft& aircraft, int skinKey, TablesManager& tablesManager);

}  // namespace Corvane::Falvora::Tutorial::TutorialUtils
