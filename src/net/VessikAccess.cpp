#include "net/VessikAccess.h"

#include <algorithm>
#include <utility>

#include "data/IStaticDataAccessor.h"
#include "data/StaticGameConfig.h"
#include "engine/base/Crypto.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/scene/Time.h"
#include "net/NetworkSettings.h"
#include "services/analytics/AnalyticsService.h"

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
    _client.OnSpeedTickResponseRecieved.Subscribe(this, &VessikAccess::OnTickAnswered);
}

void VessikAccess::Dispose() {
    _updater.StopUpdate(this);
    Disconnect();
}

// ---- coming and going ----

/// False if nothing can be sent; the player will hear why.
bool VessikAccess::TryConnectIfNot() {
    if (IsOpen()) return true;
    if (_state != VessikConnectionState::NotConnected) OnClientError("Server is not connected");
    if (_isReplaced) {
        TellLater(VessikError::UserIsUsedOnAnotherAccount, "The player has signed in elsewhere");
    } else if (_refusedSignIns >= AUTHENTICATION_ATTEMPTS_MAX - 1) {
        _analytics.ReportLoginResult(false);
        TellLater(VessikError::AuthenticationAttemptsExceeded, "Too many unsuccessful authntication attempts.");
    } else {
        Connect();
    }
    return IsOpen();
}

void VessikAccess::Connect() {
    const StaticGameConfig* config = _staticData.GameConfig();
    if (!config || config->Server.Port == 0) throw InvalidOperationError("connection data not provided yet");
    _returnAt = Never;
    _ticksSent = _ticksAnswered = 0;
    _state = VessikConnectionState::Establishing;
    _client.Connect(config->Server.IP, config->Server.IPv6, config->Server.Port);
    if (IsOpen() && !_authKey.empty()) SendAuthorization();
}

void VessikAccess::Authorize(const std::string& authKey, bool useMaxAttempts) {
    if (authKey.empty()) throw ArgumentError("Trying to send empty authorization key.");
    if (!useMaxAttempts) _refusedSignIns = 0;
    _authKey = authKey;
    _isMissed = true;
    if (IsOpen()) return SendAuthorization();
    TryConnectIfNot();
}

void VessikAccess::SignInAgain() {
    _isReplaced = false;
    _isMissed = true;
    TryConnectIfNot();
}

void VessikAccess::SendAuthorization() {
    if (_state == VessikConnectionState::Authorized) _state = VessikConnectionState::Connected;  // as somebody else
    _client.Send(VessikRequest::Command("Auth").Parameter("auth_key", _authKey).ToString(), false);
    SendReports();
}

void VessikAccess::SetCryptoKey(const std::string& b64Key) {
    if (b64Key.empty()) throw ArgumentError("cryptokey is null or empty");
    auto key = FromBase64(b64Key);
    if (!key) throw ArgumentError("cryptokey is not base64");
    _client.SetCryptoKey(*key);
}

void VessikAccess::Disconnect() {
    _client.Disconnect();
    const bool mayHaveArrived = _state >= VessikConnectionState::Connected;
    for (const Purchase& purchase : std::exchange(_purchases, {})) {
        TellLater(mayHaveArrived ? Outcome::Lost : Outcome::Refused, purchase);
        if (mayHaveArrived) _inDoubt.push_back(purchase.askers.front());
    }
    for (Report& report : _reports)
        report.isRepeated |= std::exchange(report.ticksBefore, Report::NotSent) != Report::NotSent;
    _returnAt = Never;
    _state = VessikConnectionState::NotConnected;
}

void VessikAccess::OnClientError(const std::string& message) {
    Log::Error("Vessik connection: " + message);
    Disconnect();
    if (_refusedSignIns == 0) {
        _returnAt = Time::UnscaledNow() + _returnWait;
        _returnWait = std::min(2 * _returnWait, LongestReturn);
    }
    if (std::exchange(_isMissed, false)) TellLater(VessikError::ReadWriteError, message);
}

bool VessikAccess::IsLostToo() {
    constexpr int SuspiciousTicks = 2;  // it may be about to answer the last one
    if (_client.UnansweredTicks() < SuspiciousTicks) return false;
    OnClientError("The server is gone altogether");
    return true;
}

void VessikAccess::TellLater(VessikError code, const std::string& message) {
    if (!_untold) _untold.emplace(code, message);
}

void VessikAccess::TellLater(Outcome outcome, const Purchase& purchase) {
    for (const OutcomeHandler& tell : purchase.askers) _untoldOutcomes.emplace_back(tell, outcome);
}

void VessikAccess::TellNews() {
    if (auto news = std::exchange(_untold, std::nullopt)) OnError(news->first, news->second);
    for (auto& [tell, outcome] : std::exchange(_untoldOutcomes, {})) tell.Guarded(outcome);
}

// ---- every frame ----

void VessikAccess::Update(float) {
    TellNews();  // a doubt before the profile that may end it
    _client.IterateWrite();
    if (_client.IsConnected() && _state < VessikConnectionState::Connected) _state = VessikConnectionState::Connected;
    _client.IterateRead();
    if (_client.IsConnected()) SendSpeedTickIfDue();
    if (std::exchange(_disconnectTrigger, false)) Disconnect();
    if (IsServerSilent()) OnClientError("The server doesn't answer");
    if (_state == VessikConnectionState::NotConnected && Time::UnscaledNow() >= _returnAt) Connect();
    TellNews();
}

void VessikAccess::SendSpeedTickIfDue() {
    float now = Time::UnscaledNow();
    if (now - _lastSpeedTick <= SPEED_TICK_PERIOD) return;
    _lastSpeedTick = now;
    try {
        _client.SendSpeedTick();
        ++_ticksSent;
    } catch (const std::exception& error) {
        OnError(VessikError::ConnectionError, error.what());
    }
}

void VessikAccess::OnTickAnswered() {
    ++_ticksAnswered;
    std::erase_if(_reports, [this](const Report& report) { return report.ticksBefore < _ticksAnswered; });
    _returnWait = ShortestReturn;  // not at the sign-in: a server that dies of it would be asked without end
}

/// After a pause of the game, what the server has said meanwhile is read first.
bool VessikAccess::IsServerSilent() const {
    if (_client.HasUnread()) return false;
    return _client.UnansweredTicks() > MOST_UNANSWERED_TICKS ||
           (!_purchases.empty() && SystemClock().Seconds() - _purchases.front().sentAt > _settings.PurchaseTimeLimit);
}

// ---- what the player asks for ----

/// What he has done and can't do again.
static bool IsReport(std::string_view name) {
    return name == "Tutorial" || name == "ProgressMarker" || name == "AdFinishWatch";
}

/// The hub does so whenever it opens, also just after a loss, and a lesson at each of its steps, which the server gets
/// later: nobody has pressed anything in vain.
static bool IsSentByItself(std::string_view name) {
    return name == "PersonalOffers" || name == "QuestsGet" || name == "RouletteItems" || name == "Tutorial" ||
           name == "ProgressMarker";
}

/// The action that tells its outcome; empty if it neither costs nor gives anything.
static std::string_view AnswerTo(std::string_view name) {
    if (name == "ShopBuy") return "ShopPurchase";
    if (name == "Upgrade") return "UpgradeResult";
    if (name == "Enchant") return "EnchantmentResult";
    if (name == "UserOpenChest") return "OpenChest";
    if (name == "RouletteRoll") return "RouletteRoll";
    if (name == "InappReceipt") return "InappReceipt";
    if (name == "QuestsReward" || name == "QuestsTaskReward") return "TaskReward";
    if (name == "UserUsername") return "UpdateUsername";  // one of the changes that he has left
    return {};
}

/// Nothing has happened of what would have had this answer.
static bool IsRefusalOf(std::string_view answer, VessikError code) {
    using enum VessikError;
    if (code == QuestRewardError) return answer == "TaskReward";  // gifts and news are refused with it, too
    if (code == NameDidNotChanged || code == SameNameProvided) return answer == "UpdateUsername";
    return code == CannotPurchase || code == CanNotOpenChest || code == CannotSaveItemBeacuseYouHaveNotThis ||
           code == CannotUpgradeWeapon || code == Unknown;
}

void VessikAccess::Send(const VessikRequest& request, bool encrypted, OutcomeHandler onOutcome) {
    const std::string command = request.ToString();
    const bool isReport = IsReport(request.Name());
    if (isReport) _reports.push_back({command});
    _isMissed |= !IsSentByItself(request.Name());
    if (!TryConnectIfNot()) {
        _untoldOutcomes.emplace_back(onOutcome, Outcome::Refused);
    } else if (isReport) {
        SendReports();
    } else if (Admit(request, onOutcome)) {
        _client.Send(command, encrypted);
    }
}

bool VessikAccess::Purchase::Serves(const VessikRequest& request) const {
    // A chest is named by its place in his list, and when one opens, those behind it move up.
    return answer == "OpenChest" ? answer == AnswerTo(request.Name()) : command == request.ToString();
}

bool VessikAccess::IsUnderWay(const VessikRequest& request) const {
    return std::ranges::any_of(_purchases, [&](const Purchase& purchase) { return purchase.Serves(request); });
}

/// Keeps the player from paying twice: before a new profile has told him whether he has paid, or out of impatience.
bool VessikAccess::Admit(const VessikRequest& request, const OutcomeHandler& onOutcome) {
    const std::string_view answer = AnswerTo(request.Name());
    if (answer.empty()) return true;
    if (!_inDoubt.empty()) {
        TellLater(VessikError::ReadWriteError, "The last purchase is in doubt");
        _untoldOutcomes.emplace_back(onOutcome, Outcome::Refused);
        return false;
    }
    const auto underWay =
        std::ranges::find_if(_purchases, [&](const Purchase& purchase) { return purchase.Serves(request); });
    if (underWay != _purchases.end()) {
        underWay->askers.push_back(onOutcome);
        return false;
    }
    _purchases.push_back({request.ToString(), answer, SystemClock().Seconds(), {onOutcome}});
    return true;
}

/// Those that haven't gone out on this connection.
void VessikAccess::SendReports() {
    for (Report& report : _reports) {
        if (report.ticksBefore != Report::NotSent) continue;
        report.ticksBefore = _ticksSent;
        _client.Send(report.command);
    }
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
    if (ToLower(action) == "error") return OnRefusal(VessikError(data["status"].Int()), data["description"].Text());
    if (action == VessikActionsList::UPDATE_PROFILE) return OnProfile(data);
    std::vector<OutcomeHandler> askers;
    if (auto purchase = std::ranges::find(_purchases, action, &Purchase::answer); purchase != _purchases.end()) {
        askers = std::move(purchase->askers);
        _purchases.erase(purchase);
    }
    OnResponse(action, data);
    for (const OutcomeHandler& tell : askers) tell.Guarded(Outcome::Answered);
}

void VessikAccess::OnProfile(const Json& data) {
    const bool isFirst = std::exchange(_state, VessikConnectionState::Authorized) != VessikConnectionState::Authorized;
    _refusedSignIns = 0;
    _isMissed = true;
    const auto inDoubt = std::exchange(_inDoubt, {});
    OnResponse(VessikActionsList::UPDATE_PROFILE, data);
    if (isFirst) OnSignedIn();
    for (const OutcomeHandler& tell : inDoubt) tell.Guarded(Outcome::InProfile);
}

void VessikAccess::OnRefusal(VessikError code, const std::string& reason) {
    // The server has counted the advert before the line broke, and now hears of it again.
    if (code == VessikError::AdvertisingNotStarted && std::ranges::any_of(_reports, &Report::isRepeated)) return;
    if (code == VessikError::UserIsUsedOnAnotherAccount) _isReplaced = true;
    if (_state == VessikConnectionState::Connected && !_isReplaced) ++_refusedSignIns;
    if (code == VessikError::Unauthorized) _state = VessikConnectionState::Connected;
    // The server answers in order, so it means the oldest.
    if (!_purchases.empty() && IsRefusalOf(_purchases.front().answer, code)) {
        TellLater(Outcome::Refused, _purchases.front());
        _purchases.erase(_purchases.begin());
    }
    // After these the server hangs up, which would be told as a second error.
    if (_isReplaced || code == VessikError::InvalidAuthorizationToken) Disconnect();
    OnError(code, reason);
}

}  // namespace Corvane::Falvora::Services
