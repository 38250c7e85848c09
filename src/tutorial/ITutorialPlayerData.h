#pragma once

#include "core/Namespaces.h"

namespace Corvane::Falvora::Tutorial {

/// Keeps how far the player is: the last sequence that he has completed. 0 and 0 stand for none.
class ITutorialPlayerData {
public:
    virtual ~ITutorialPlayerData() = default;
    virtual bool IsInitialized() const = 0;
    virtual int LastCompletedTutorialId() const = 0;
    virtual int LastCompletedTutorialStep() const = 0;
    virtual void SetTutorialCompleted(int sequenceId, int sequenceStep) = 0;
};

}  // namespace Corvane::Falvora::Tutorial
