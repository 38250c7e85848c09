#pragma once

#include "tutorial/TutorialStepTable.h"

namespace Corvane::Falvora::Tutorial {

/// The lessons in flight. None of them has parameters.
void AddLessonSteps(TutorialStepTable& table);

}  // namespace Corvane::Falvora::Tutorial
