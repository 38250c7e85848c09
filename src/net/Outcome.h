#pragma once

#include "core/Namespaces.h"
#include "engine/scene/Event.h"

namespace Corvane::Falvora::Services {

/// What has become of something that the player has asked for and that costs or gives. Only the command channel knows
/// it; whoever asks needs neither error codes nor profiles to guess it.
enum class Outcome {
    Answered,   // the server has just told it
    Refused,    // or never sent: nothing has changed, and he has been told why
    Lost,       // the line is, and with it the answer: nobody needs to wait any longer, but it may have been done
    InProfile,  // follows on `Lost`: the profile that has just come shows whether it was done
};

using OutcomeHandler = Callback<Outcome>;

}  // namespace Corvane::Falvora::Services
