#include "game/contexts/MenuContextInitiator.h"

#include "core/contexts/ContextNames.h"
#include "services/offers/OfferService.h"
#include "services/rewards/RewardsManager.h"
#include "services/shop/ItemShopManager.h"
#include "tutorial/TutorialDependencyResolver.h"

namespace Corvane::Falvora {

void MenuContextInitiator::OnCreate() {
    Context& context = CreateContext(ContextNames::MENU);
    context.Add<ItemShopManager>();
    context.Add<RewardsManager>();
    context.Add<OfferService>();
    context.Add<TutorialInstantiatorProvider>();
    CreateInterface();
    context.Resolve<TutorialInstantiatorProvider>();
}

}  // namespace Corvane::Falvora
