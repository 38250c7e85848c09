#pragma once

#include "core/Namespaces.h"

namespace Corvane::Falvora::Tutorial {

/// How far the player has come in the tutorial. Services ask for it by pointer: without it there is no tutorial.
class ITutorialProgress {
public:
    virtual ~ITutorialProgress() = default;
    /// Skips all of it if the server remembers a place that doesn't exist.
    virtual void ValidateTutorialProgress() = 0;
    virtual bool IsTutorialCompleted() const = 0;
};

}  // namespace Corvane::Falvora::Tutorial
