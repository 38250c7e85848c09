#include "services/application/SessionMeter.h"

#include "engine/scene/World.h"

namespace Corvane::Falvora {

void SessionMeter::OnCreate() {
    GetWorld().application.OnPause.Subscribe(this, &SessionMeter::OnApplicationPause);
}

void SessionMeter::OnApplicationPause(bool isPaused) {
    if (isPaused) {
        FinishSession();
    } else if (_wasOnPause) {
        StartSession();
    }
    _wasOnPause = isPaused;
}

}  // namespace Corvane::Falvora
