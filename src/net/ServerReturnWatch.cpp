#include "net/ServerReturnWatch.h"

#include <algorithm>
#include <utility>

#include "core/contexts/LevelLoadingUtils.h"
#include "engine/scene/World.h"

namespace Corvane::Falvora::Services {

ServerReturnWatch::ServerReturnWatch(StaticServer& staticServer, DynamicServer& dynamicServer,
                                     AuthorizationService& authorization, OrlantAccess& access, CoreSettings& settings,
                                     NetworkSettings& network, ICoroutineRunner& coroutineRunner,
                                     StartProfileFixer& lastOfStart)
    : _access(access),
      _settings(settings),
      _network(network),
      _coroutineRunner(coroutineRunner),
      _lastOfStart(lastOfStart) {
    staticServer.OnOrlantError.Subscribe(this, &ServerReturnWatch::OnOrlantError);
    authorization.OnOrlantError.Subscribe(this, &ServerReturnWatch::OnOrlantError);
    dynamicServer.OnError.Subscribe(this, &ServerReturnWatch::OnVessikError);
    lastOfStart.OnInitialized.Subscribe(this, [] { World::Own<Patience>() = {}; });
}

void ServerReturnWatch::OnOrlantError(OrlantStatus status) {
    if (status == OrlantStatus::HTTPS_ERROR || status == OrlantStatus::CLIENT_ERROR) Begin();
}

void ServerReturnWatch::OnVessikError(VessikError code, const std::string&) {
    const bool hasServerFailed = code == VessikError::Unknown;  // its disk may be full
    // Two games of one player would throw each other out for ever.
    if (hasServerFailed || (LosesAnswers(code) && code != VessikError::UserIsUsedOnAnotherAccount)) Begin();
}

void ServerReturnWatch::Begin() {
    if (HasStarted() || std::exchange(_isWaiting, true)) return;
    AskLater();
}

void ServerReturnWatch::AskLater() {
    float& wait = World::Own<Patience>().seconds;
    _coroutineRunner.WaitRealtime(wait, {this, &ServerReturnWatch::Ask});
    wait = std::min(2 * wait, LongestInterval);
}

void ServerReturnWatch::Ask() {
    if (HasStarted()) return;
    auto askAgain = [this](const std::string&, OrlantStatus, const std::string&) { AskLater(); };
    _access.RetrieveRegionalServers({this, &ServerReturnWatch::OnServersAnswer}, {this, askAgain},
                                    ProxyGate::GetServerApiAddress(_network, _settings.Target, _settings.Version));
}

void ServerReturnWatch::OnServersAnswer() {
    if (!HasStarted()) LevelLoadingUtils::ReloadApplication();
}

}  // namespace Corvane::Falvora::Services
