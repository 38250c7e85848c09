#pragma once

#include "core/ICoroutineRunner.h"
#include "data/StartProfileFixer.h"
#include "data/StaticServer.h"
#include "net/signin/AuthorizationService.h"

namespace Corvane::Falvora::Services {

/// Lets the game start by itself once the servers are there: when one of them can't be reached or understood during
/// the start, it asks for the address book, waiting longer each time, and begins anew as soon as that answers.
class ServerReturnWatch : public Tracked {
public:
    static constexpr float Interval = 5, LongestInterval = 30;  // seconds

    ServerReturnWatch(StaticServer& staticServer, DynamicServer& dynamicServer, AuthorizationService& authorization,
                      OrlantAccess& access, CoreSettings& settings, NetworkSettings& network,
                      ICoroutineRunner& coroutineRunner, StartProfileFixer& lastOfStart);

private:
    void OnOrlantError(OrlantStatus status);
    void OnVessikError(VessikError code, const std::string& message);
    void Begin();
    void AskLater();
    void Ask();
    void OnServersAnswer();
    /// Once it has, nothing may throw the player back to the beginning.
    bool HasStarted() const { return _lastOfStart.Initialized(); }

    OrlantAccess& _access;
    CoreSettings& _settings;
    NetworkSettings& _network;
    ICoroutineRunner& _coroutineRunner;
    StartProfileFixer& _lastOfStart;
    bool _isWaiting = false;
    struct Patience {  // outlives the beginnings
        float seconds = Interval;
    };
};

}  // namespace Corvane::Falvora::Services
