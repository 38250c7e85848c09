#include "core/contexts/BattleContextInitiator.h"

#include "core/contexts/ContextNames.h"
#include "net/TaurelService.h"

namespace Corvane::Falvora {

void BattleContextInitiator::OnCreate() {
    Context& context = CreateContext(ContextNames::BATTLE);
    context.Add<TaurelService>();
    CreateInterface();
}

}  // namespace Corvane::Falvora
