#include "core/contexts/MenuContextInitiator.h"

#include "core/contexts/ContextNames.h"

namespace Corvane::Falvora {

void MenuContextInitiator::OnCreate() {
    CreateContext(ContextNames::MENU);
    CreateInterface();
}

}  // namespace Corvane::Falvora
