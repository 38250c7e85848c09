#include "net/VessikAccess.h"

#include <algorithm>
#include <utility>

#include "data/StaticGameConfig.h"
#include "engine/base/Crypto.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/scene/Time.h"

namespace Corvane::Falvora::Services {

VessikAccess::VessikAccess(Updater& updater, IStaticDataAccessor& staticData, NetworkSettings& settings,
                           AnalyticsService& analytics)
    : _client(settings.ConnectTimeLimit),
      _updater(updater),
      _staticData(staticData),
      _settings(settings),
      _analytics(analytics) {
    _updater.StartUpdate(this);
    _client.OnNewMessage.Subscribe(this, &VessikAccess::OnText);
    _client.OnError.Subscribe(this, &VessikAccess::OnClientError);
    _client.OnSpeedTickResponseRecieved.Subscribe(this, [this] { _returnWait = ShortestReturn; });
}

void VessikAccess::Dispose() {
    _updater.StopUpdate(this);
    Disconnect();
}

// ---- coming and going ----

bool VessikAccess::TryConnectIfNot() {
    auto isOpen = [this] { return _client.IsConnected() || _client.IsConnecting(); };
    if (!isOpen() && _state != VessikConnectionState::NotConnected) OnClientError("Server is not connected");
    return isOpen() || Connect();
}

/// False if it has failed at once, which has been told.
bool VessikAccess::Connect() {
    _returnAt = Never;
    if (_authenticationAttempts >= AUTHENTICATION_ATTEMPTS_MAX - 1) {
        _analytics.ReportLoginResult(false);
        OnError(VessikError::AuthenticationAttemptsExceeded, "Too many unsuccessful authntication attempts.");
        return false;
    }
    const StaticGameConfig* config = _staticData.GameConfig();
    if (!config || config->Server.Port == 0) throw InvalidOperationError("connection data not provided yet");
    _state = VessikConnectionState::Establishing;
    _client.Connect(config->Server.IP, config->Server.IPv6, config->Server.Port);
    if (_state == VessikConnectionState::NotConnected) return false;
    if (!_authKey.empty()) SendAuthorization();
    return true;
}

void VessikAccess::Authorize(const std::string& authKey, bool useMaxAttempts) {
    if (authKey.empty()) throw ArgumentError("Trying to send empty authorization key.");
    if (!useMaxAttempts) _authenticationAttempts = 0;
    _authKey = authKey;
    _returnWait = ShortestReturn;
    _isMissed = true;
    if (_client.IsConnected() || _client.IsConnecting()) return SendAuthorization();
    Connect();
}

void VessikAccess::SendAuthorization() {
    _client.Send(VessikRequest::Command("Auth").Parameter("auth_key", _authKey).ToString(), false);
}

void VessikAccess::SetCryptoKey(const std::string& b64Key) {
    if (b64Key.empty()) throw ArgumentError("cryptokey is null or empty");
    auto key = FromBase64(b64Key);
    if (!key) throw ArgumentError("cryptokey is not base64");
    _client.SetCryptoKey(*key);
}

void VessikAccess::Disconnect() {
    _client.Disconnect();
    _purchases.clear();
    _state = VessikConnectionState::NotConnected;
}

void VessikAccess::OnClientError(const std::string& message) {
    Log::Error("Vessik connection: " + message);
    _isInDoubt |= _state >= VessikConnectionState::Connected && !_purchases.empty();
    Disconnect();
    if (_returnWait > 0) {
        _returnAt = Time::UnscaledNow() + _returnWait;
        _returnWait = std::min(2 * _returnWait, LongestReturn);
    }
    if (std::exchange(_isMissed, false)) OnError(VessikError::ReadWriteError, message);
}

// ---- every frame ----

void VessikAccess::Update(float) {
    _client.IterateWrite();
    if (_client.IsConnected() && _state < VessikConnectionState::Connected) _state = VessikConnectionState::Connected;
    _client.IterateRead();
    if (_client.IsConnected()) SendSpeedTickIfDue();
    if (std::exchange(_disconnectTrigger, false)) Disconnect();
    if (IsServerSilent()) OnClientError("The server doesn't answer");
    if (_state == VessikConnectionState::NotConnected && Time::UnscaledNow() >= _returnAt) Connect();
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

bool VessikAccess::IsServerSilent() const {
    return _client.UnansweredTicks() > MOST_UNANSWERED_TICKS ||
           (!_purchases.empty() && SystemClock().Seconds() - _purchases.front().sentAt > _settings.PurchaseTimeLimit);
}

// ---- what the player asks for ----

void VessikAccess::Send(const VessikRequest& request, bool encrypted) {
    _isMissed = true;
    if (!TryConnectIfNot()) return;
    const std::string command = request.ToString();
    if (Admit(request, command)) _client.Send(command, encrypted);
}

/// The action that tells its outcome; empty if it costs nothing.
static std::string_view AnswerTo(std::string_view name) {
    if (name == "ShopBuy") return "ShopPurchase";
    if (name == "UserOpenChest") return "OpenChest";
    if (name == "RouletteRoll") return "RouletteRoll";
    if (name == "InappReceipt") return "InappReceipt";
    return {};
}

/// Keeps the player from paying twice: before a new profile has told him whether he has paid, or out of impatience.
bool VessikAccess::Admit(const VessikRequest& request, const std::string& command) {
    const std::string_view answer = AnswerTo(request.Name());
    if (answer.empty()) return true;
    if (_isInDoubt) {
        if (std::exchange(_isMissed, false)) OnError(VessikError::ReadWriteError, "The last purchase is in doubt");
        return false;
    }
    if (std::ranges::count(_purchases, command, &Purchase::command)) return false;
    _purchases.push_back({command, answer, SystemClock().Seconds()});
    return true;
}

// ---- what the server says ----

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
        if (_state == VessikConnectionState::Connected) ++_authenticationAttempts;
        if (status == VessikError::Unauthorized) _state = VessikConnectionState::Connected;
        bool isRefusal = status == VessikError::CannotPurchase || status == VessikError::CanNotOpenChest ||
                         status == VessikError::CannotSaveItemBeacuseYouHaveNotThis || status == VessikError::Unknown;
        if (isRefusal && !_purchases.empty()) _purchases.erase(_purchases.begin());
        _returnWait = 0;
        return OnError(status, data["description"].Text());
    }
    if (action == VessikActionsList::UPDATE_PROFILE) {
        _state = VessikConnectionState::Authorized;
        _authenticationAttempts = 0;
        _isMissed = true;
        _isInDoubt = false;
    }
    auto answered = std::ranges::find(_purchases, action, &Purchase::answer);
    if (answered != _purchases.end()) _purchases.erase(answered);
    OnResponse(action, data);
}

}  // namespace Corvane::Falvora::Services
