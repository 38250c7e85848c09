#include "core/contexts/BattleContextInitiator.h"

#include "core/contexts/ContextNames.h"

namespace Corvane::Falvora {

void BattleContextInitiator::OnCreate() {
    CreateContext(ContextNames::BATTLE);
    CreateInterface();
}

}  // namespace Corvane::Falvora
