#include "ui/hangar/HangarTypes.h"

#include "engine/scene/Template.h"

namespace Corvane::Falvora {

void AddHangarTypes() {}

}  // namespace Corvane::Falvora
