#include "ui/framework/UiStateManagersContainer.h"

#include "ui/framework/UiStateManager.h"

namespace Corvane::Falvora::UI {

void UiStateManagersContainer::RegisterStateManager(UiStateManager* stateManager) {
    _actualStateManager = stateManager;
}

UiStateManager* UiStateManagersContainer::ActualStateManager() const {
    return _actualStateManager.IsDestroyed() ? nullptr : _actualStateManager.Get();
}

}  // namespace Corvane::Falvora::UI
