#pragma once

#include "core/Namespaces.h"

namespace Corvane::Falvora {

/// Tells when the player begins and ends to play: with the game, and around the pauses of the application.
class SessionMeter : public Component {
public:
    Event<> OnSessionBegan;
    Event<> OnSessionEnded;

    void OnCreate() override;
    void OnStart() override { OnSessionBegan(); }
    void OnDestroy() override { OnSessionEnded(); }

private:
    void OnApplicationPause(bool isPaused);

    bool _wasOnPause = false;
};

}  // namespace Corvane::Falvora
