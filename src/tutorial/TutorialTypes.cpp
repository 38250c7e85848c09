#include "tutorial/TutorialTypes.h"

#include "engine/scene/Template.h"

namespace Corvane::Falvora {

void AddTutorialTypes() {}

}  // namespace Corvane::Falvora
