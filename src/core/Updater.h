#pragma once

#include <vector>

#include "core/IUpdatable.h"
#include "core/Namespaces.h"

namespace Corvane::Falvora {

/// The frame pump: ticks the registered services once a frame, after all components, in the order in which they
/// were registered. One that is added during the walk has its first tick in the same frame; one that takes itself
/// out makes the next miss that frame. A failing tick ends the walk for this frame.
class Updater : public Component {
public:
    static void Describe(Type<Updater>& type);

    /// Whoever is ticked is Tracked, so that nothing that has ended is ever called. Registering twice changes nothing.
    void StartUpdate(IUpdatable* updatable);
    void StopUpdate(IUpdatable* updatable);

    void OnFrame() override;

private:
    std::vector<Ref<IUpdatable>> _updateList;
};

}  // namespace Corvane::Falvora
