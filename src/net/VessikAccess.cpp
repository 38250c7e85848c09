#include "net/VessikAccess.h"

#include <utility>

#include "data/StaticGameConfig.h"
#include "engine/base/Crypto.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/scene/Time.h"
#include "engine/scene/World.h"
#include "net/OpenPurchases.h"

namespace Corvane::Falvora::Services {

static OpenPurchases& Purchases() {
    return World::Own<OpenPurchases>();
}

VessikAccess::VessikAccess(Updater& updater, IStaticDataAccessor& staticData, NetworkSettings& settings,
                           AnalyticsService& analytics)
    : _client(settings.ConnectTimeLimit), _updater(updater), _staticData(staticData), _analytics(analytics) {
    Purchases() = {};
    _updater.StartUpdate(this);
    _client.OnNewMessage.Subscribe(this, &VessikAccess::OnText);
    _client.OnError.Subscribe(this, &VessikAccess::OnClientError);
}

void VessikAccess::Dispose() {
    _updater.StopUpdate(this);
    Disconnect();
}

void VessikAccess::Send(const VessikRequest& request, bool encrypted) {
    TryConnectIfNot();
    const std::string command = request.ToString();
    if (Purchases().Admit(command)) _client.Send(command, encrypted);
}

void VessikAccess::TryConnectIfNot() {
    bool isOpen = _client.IsConnected() || _client.IsConnecting();
    if (_state != VessikConnectionState::NotConnected && isOpen) return;
    if (_authenticationAttempts >= AUTHENTICATION_ATTEMPTS_MAX) return;

    const StaticGameConfig* config = _staticData.GameConfig();
    if (!config || config->Server.Port == 0) throw InvalidOperationError("connection data not provided yet");
    _disconnectTrigger = false;  // it meant the old connection
    _client.Connect(config->Server.IP, config->Server.IPv6, config->Server.Port);
    _state = VessikConnectionState::Establishing;
    if (!_authKey.empty()) Authorize(std::string(_authKey), true);
}

void VessikAccess::SetCryptoKey(const std::string& b64Key) {
    if (b64Key.empty()) throw ArgumentError("cryptokey is null or empty");
    auto key = FromBase64(b64Key);
    if (!key) throw ArgumentError("cryptokey is not base64");
    _client.SetCryptoKey(*key);
}

void VessikAccess::Authorize(const std::string& authKey, bool useMaxAttempts) {
    _authenticationAttempts = useMaxAttempts ? _authenticationAttempts + 1 : 0;
    if (authKey.empty()) throw ArgumentError("Trying to send empty authorization key.");
    if (_authenticationAttempts >= AUTHENTICATION_ATTEMPTS_MAX) {
        _analytics.ReportLoginResult(false);
        OnError(VessikError::AuthenticationAttemptsExceeded, "Too many unsuccessful authntication attempts.");
        return;
    }
    _authKey.clear();  // or the connection that this opens would sign in a second time
    Send(VessikRequest::Command("Auth").Parameter("auth_key", authKey), false);
    _authKey = authKey;
}

void VessikAccess::Disconnect() {
    _client.Disconnect();
    _state = VessikConnectionState::NotConnected;
}

void VessikAccess::Update(float) {
    _client.IterateWrite();
    if (_client.IsConnected() && _state < VessikConnectionState::Connected) _state = VessikConnectionState::Connected;
    _client.IterateRead();
    if (_client.IsConnected()) SendSpeedTickIfDue();
    if (std::exchange(_disconnectTrigger, false)) Disconnect();

    if (Purchases().TakeDoubt()) Send(VessikRequest::Command("User"));
    if (Purchases().IsOverdue()) {
        Disconnect();
        OnClientError("The server doesn't answer");
    }
}

void VessikAccess::SendSpeedTickIfDue() {
    float now = Time::UnscaledNow();
    if (now - _lastSpeedTick <= SPEED_TICK_PERIOD) return;
    _lastSpeedTick = now;
    try {
        _client.SendSpeedTick();
    } catch (const std::exception& error) {
        OnError(VessikError::ConnectionError, error.what());
    }
}

void VessikAccess::OnClientError(const std::string& message) {
    Log::Error("Vessik connection: " + message);
    Purchases().Abandon();
    _disconnectTrigger = true;
    _state = VessikConnectionState::NotConnected;
    OnError(VessikError::ReadWriteError, message);
}

void VessikAccess::OnText(const std::string& text) {
    Json message;
    try {
        message = Json::Parse(text);
    } catch (const JsonError&) {
        OnError(VessikError::ConnectionError, "Failed to parse incoming json message=" + text);
    }
    if (message["action"].IsNone()) return OnError(VessikError::ConnectionError, "Failed to parse command");
    OnAction(message["action"].Text(), message["data"]);
}

void VessikAccess::OnAction(const std::string& action, const Json& data) {
    if (ToLower(action) == "error") {
        auto status = VessikError(data["status"].Int());
        if (status == VessikError::Unauthorized) _state = VessikConnectionState::Connected;
        Purchases().TakeRefusal();
        return OnError(status, data["description"].Text());
    }
    if (action == VessikActionsList::UPDATE_PROFILE) {
        _state = VessikConnectionState::Authorized;
        _authenticationAttempts = 0;
    }
    Purchases().TakeAnswer(action);
    OnResponse(action, data);
}

}  // namespace Corvane::Falvora::Services
