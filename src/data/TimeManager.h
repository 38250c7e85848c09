#pragma once

#include <vector>

#include "core/ServerUtcTime.h"
#include "data/GameServerInterfaces.h"
#include "engine/base/Dictionary.h"

namespace Corvane::Falvora {

enum class TimerId { AwakeTimer, SceneInitialized };

/// The server's time, and a clock of the game's own with timers, triggers and delayed calls. That clock starts with the
/// manager and follows the time scale.
class TimeManager : public Component {
public:
    /// Tells when one of the named timers is due: which, and the manager's clock.
    using TriggerCallback = Callback<TimerId, float>;

    void Init(ICommonNetworkManager* dynamicServer);

    DateTime Now() const { return ServerUtcTime::Now(); }
    int64_t Seconds() const { return ServerUtcTime::Seconds(); }
    TimeSpan ClientTimeDeviation() const { return ServerUtcTime::ClientTimeDeviation(); }
    void SetClientTimeDeviation(TimeSpan deviation) { ServerUtcTime::SetClientTimeDeviation(deviation); }
    void OnServerTimeUpdated(int64_t timestamp);

    /// Throws if the timer runs already.
    void StartTimer(TimerId id);
    /// Also drops its trigger.
    void StopTimer(TimerId id);
    /// Seconds since its start; throws if it doesn't run.
    float GetTimer(TimerId id) const;

    /// Calls once the timer runs and the manager's clock has come that far. A timer has one trigger at most; another
    /// one is refused with an exception.
    void SetTriggerAt(float timeStamp, TimerId id, TriggerCallback callback);
    void SetTriggerFor(float duration, TimerId id, TriggerCallback callback);
    /// Calls once after so many seconds. The same callback can't wait twice at a time.
    void SetAnonymFor(float duration, Callback<> callback);

    void OnCreate() override;
    void OnFrame() override;

private:
    struct Trigger {
        float time;
        TriggerCallback callback;
    };
    struct Anonym {
        Callback<> callback;
        float time;
    };

    void OnSceneUnloaded(const std::string&) { StopTimer(TimerId::SceneInitialized); }
    void CallTriggers();
    void CallAnonyms();

    double _awakeTime = 0;
    float _currentTime = 0;
    Dictionary<TimerId, float> _timers;  // when they were started
    Dictionary<TimerId, Trigger> _triggers;
    std::vector<Anonym> _anonyms;
    ICommonNetworkManager* _dynamicServer = nullptr;
};

}  // namespace Corvane::Falvora
