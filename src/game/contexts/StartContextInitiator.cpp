/*
 * Creates the start scene's context and then its interface, which needs that context to register
 * its state manager.
 */
#include "game/contexts/StartContextInitiator.h"

#include "core/contexts/ContextNames.h"

namespace Corvane::Falvora {

void StartContextInitiator::OnCreate() {
    CreateContext(ContextNames::START);
    CreateInterface();
}

}  // namespace Corvane::Falvora
