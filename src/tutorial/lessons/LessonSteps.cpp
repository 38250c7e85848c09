/*
 * Binds each flight lesson's class to the step type of the same name. No entry passes a setup
 * callback, unlike the steps elsewhere that read values from the script.
 */
#include "tutorial/lessons/LessonSteps.h"

#include "data/tables/TablesManager.h"
#include "tutorial/lessons/ChaseTargetStep.h"
#include "tutorial/lessons/DirectionControlsStep.h"
#include "tutorial/lessons/FireMissileStep.h"
#include "tutorial/lessons/MissileIncomingStep.h"

namespace Corvane::Falvora::Tutorial {

void AddLessonSteps(TutorialStepTable& table) {
    table.Add<DirectionControlsStep>(TutorialStepType::DirectionControlsStep);
    table.Add<MissileIncomingStep>(TutorialStepType::MissileIncomingStep);
    table.Add<ChaseTargetStep>(TutorialStepType::ChaseTargetStep);
    table.Add<FireMissileStep>(TutorialStepType::FireMissileStep);
}

}  // namespace Corvane::Falvora::Tutorial
