#pragma once

#include "core/Namespaces.h"
#include "engine/scene/Promise.h"

namespace Corvane::Falvora::Tutorial {

/// One thing that the tutorial does. A step takes the services that it needs in its constructor, and runs once.
class ITutorialStep {
public:
    virtual ~ITutorialStep() = default;
    /// Resolved when the next step may begin. A rejected one ends the whole sequence.
    virtual Promise ExecuteStep() = 0;
    /// Undoes what shall not outlast the sequence. Called at the sequence's end, whether the step is done or not; the
    /// scene may be another one by then.
    virtual void Dispose() {}
};

/// A step that acts at once, and lets the next one begin.
template <class Step = ITutorialStep>
class InstantStep : public Step {
public:
    using Step::Step;
    Promise ExecuteStep() final {
        Act();
        return Promise::Resolved();
    }

protected:
    virtual void Act() = 0;
};

}  // namespace Corvane::Falvora::Tutorial
