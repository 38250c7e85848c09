#pragma once

#include "core/Namespaces.h"

namespace Corvane::Falvora::Tutorial {

class TutorialStepTable;

/// All that sets up the first battle and explains it, but for the flying lessons.
void AddBattleSteps(TutorialStepTable& table);

}  // namespace Corvane::Falvora::Tutorial
