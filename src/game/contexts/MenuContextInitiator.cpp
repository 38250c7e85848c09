/*
 * Builds the context of the main menu from services of its own and the objects of the hangar, then
 * creates the interface. Everything is registered before CreateInterface, because the panels are
 * injected as they are instantiated. The tutorial provider is resolved last, when both context and
 * interface stand.
 */
#include "game/contexts/MenuContextInitiator.h"

#include "core/contexts/ContextNames.h"
#include "data/DynamicServer.h"
#include "presentation/camera/PostProcessManager.h"
#include "presentation/hangar/HangarCartSystem.h"
#include "presentation/hangar/HangarChestController.h"
#include "presentation/hangar/MenuEntitiesCreator.h"
#include "presentation/hangar/SmoothOrbitCam.h"
#include "services/offers/OfferService.h"
#include "services/rewards/RewardsManager.h"
#include "services/shop/ItemShopManager.h"
#include "tutorial/TutorialDependencyResolver.h"
#include "ui/hangar/SlotRequests.h"
#include "ui/menu/hub/BattleSearch.h"

namespace Corvane::Falvora {

void MenuContextInitiator::Describe(Type<MenuContextInitiator>& type) {
    using Self = MenuContextInitiator;
    type.Fields<&Self::_hangar, &Self::_camera, &Self::_cartSystem, &Self::_chestController,
                &Self::_postProcessManager>();
}

void MenuContextInitiator::OnCreate() {
    Context& context = CreateContext(ContextNames::MENU);
    context.Add<DollsManager>();
    context.Add<MenuEntitiesCreator>().As<IEntitiesCreator>();
    // The five scene references are dereferenced without a check, unlike the parts of a battle
    // map. A menu scene must therefore set them all.
    context.AddInstance(*_postProcessManager);
    // The root context registers this type as well; this entry belongs to the menu's context and
    // goes with the scene.
    context.Add<ItemShopManager>();
    context.Add<RewardsManager>();
    context.Add<OfferService>();
    context.Add<BattleSearch>();
    context.Add<SlotRequests>();
    context.Add<TutorialInstantiatorProvider>();
    context.AddInstance(*_hangar);
    context.AddInstance(*_camera);
    context.AddInstance(*_cartSystem);
    context.AddInstance(*_chestController);
    CreateInterface();
    context.Resolve<TutorialInstantiatorProvider>();
}

}  // namespace Corvane::Falvora
