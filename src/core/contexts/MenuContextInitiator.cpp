#include "core/contexts/MenuContextInitiator.h"

#include "core/contexts/ContextNames.h"
#include "services/shop/ItemShopManager.h"

namespace Corvane::Falvora {

void MenuContextInitiator::OnCreate() {
    Context& context = CreateContext(ContextNames::MENU);
    context.Add<ItemShopManager>();
    CreateInterface();
}

}  // namespace Corvane::Falvora
