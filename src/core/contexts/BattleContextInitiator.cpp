#include "core/contexts/BattleContextInitiator.h"

#include "core/contexts/ContextNames.h"
#include "data/rooms/DynamicServerStub.h"
#include "net/TaurelService.h"

namespace Corvane::Falvora {

void BattleContextInitiator::OnCreate() {
    Context& context = CreateContext(ContextNames::BATTLE);
    context.Add<TaurelService>();
    if (context.Resolve<BattleSettings>().Online) {
        context.AddInstance<IBattleEventsSyncronizer>(context.Resolve<DynamicServer>());
    } else {
        context.Add<DynamicServerStub>().As<IBattleEventsSyncronizer>();
    }
    CreateInterface();
}

}  // namespace Corvane::Falvora
