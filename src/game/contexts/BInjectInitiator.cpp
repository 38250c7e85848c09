/*
 * Gives a scene its own context beneath the root context, then instantiates its interface.
 */
#include "game/contexts/BInjectInitiator.h"

#include "engine/scene/World.h"
#include "ui/framework/UiStateManager.h"

namespace Corvane::Falvora {

Context& BInjectInitiator::CreateContext(const std::string& name) {
    Context* main = GetWorld().rootContext;
    if (!main) throw InvalidOperationError(name + " needs the root context, which the scene \"Initial\" builds");
    return BuildContext(name, main);
}

void BInjectInitiator::CreateInterface() {
    if (!_interface) throw InvalidOperationError(Name() + " has no interface");
    // The state manager joins the context before injection, so components of the interface can
    // already ask for it while they are being injected. CreateContext must have run by then.
    GetWorld().Instantiate(*_interface, {.beforeInjection = [this](SceneObject& interface) {
        if (auto* manager = interface.Get<UiStateManager>()) GetContext()->AddInstance<UiStateManager>(*manager);
    }});
}

}  // namespace Corvane::Falvora
