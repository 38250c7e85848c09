#pragma once

#include "core/Namespaces.h"

namespace Corvane::Falvora::UI {

class UiStateManager;

/// Leads services that outlive scenes to the panels of the present one.
class UiStateManagersContainer {
public:
    /// Of the scene that came up last; none before the first, and once it is gone.
    UiStateManager* ActualStateManager() const;
    void RegisterStateManager(UiStateManager* stateManager);

private:
    Ref<UiStateManager> _actualStateManager;
};

}  // namespace Corvane::Falvora::UI
