#include "net/ServerReturnWatch.h"

#include <utility>

#include "core/contexts/LevelLoadingUtils.h"

namespace Corvane::Falvora::Services {

ServerReturnWatch::ServerReturnWatch(StaticServer& staticServer, DynamicServer& dynamicServer,
                                     AuthorizationService& authorization, OrlantAccess& access, CoreSettings& settings,
                                     NetworkSettings& network, ICoroutineRunner& coroutineRunner)
    : _dynamicServer(dynamicServer),
      _access(access),
      _settings(settings),
      _network(network),
      _coroutineRunner(coroutineRunner) {
    staticServer.OnOrlantError.Subscribe(this, &ServerReturnWatch::OnOrlantError);
    authorization.OnOrlantError.Subscribe(this, &ServerReturnWatch::OnOrlantError);
    dynamicServer.OnError.Subscribe(this, &ServerReturnWatch::OnVessikError);
}

void ServerReturnWatch::OnOrlantError(OrlantStatus status) {
    if (status == OrlantStatus::HTTPS_ERROR) Begin();
}

void ServerReturnWatch::OnVessikError(VessikError code, const std::string&) {
    if (code == VessikError::ReadWriteError) Begin();
}

void ServerReturnWatch::Begin() {
    bool hasStarted = _dynamicServer.Initialized();
    if (hasStarted || std::exchange(_isWaiting, true)) return;
    _coroutineRunner.WaitRealtime(Interval, {this, &ServerReturnWatch::Ask});
}

void ServerReturnWatch::Ask() {
    auto askAgain = [this](const std::string&, OrlantStatus, const std::string&) {
        _coroutineRunner.WaitRealtime(Interval, {this, &ServerReturnWatch::Ask});
    };
    _access.RetrieveRegionalServers({this, [] { LevelLoadingUtils::ReloadApplication(); }}, {this, askAgain},
                                    ProxyGate::GetServerApiAddress(_network, _settings.Target, _settings.Version));
}

}  // namespace Corvane::Falvora::Services
