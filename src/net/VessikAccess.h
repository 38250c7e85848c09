#pragma once

#include <limits>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "core/Updater.h"
#include "net/Outcome.h"
#include "net/VessikClient.h"
#include "net/VessikError.h"
#include "net/VessikRequest.h"

namespace Corvane::Falvora::Services {

class AnalyticsService;
class IStaticDataAccessor;
struct NetworkSettings;

enum class VessikConnectionState { NotConnected, Establishing, Connected, Authorized };

namespace VessikActionsList {
/// The server has accepted the sign-in.
inline constexpr const char* UPDATE_PROFILE = "UpdateProfile";
}  // namespace VessikActionsList

/// The command channel to the game server: one for the whole run, which alone decides over it. After a loss it returns
/// by itself, waiting longer each time, or at once when something is sent, and signs in anew. One text from the server
/// is handled per frame, or more if many wait.
///
/// A loss is told once, as ReadWriteError, and what was under way is lost with it; returns that fail are told only if
/// somebody has sent something. Neither errors nor outcomes are told inside of a call, so whoever hears of one may send
/// at once.
class VessikAccess : public Tracked, public IUpdatable {
public:
    static constexpr float SPEED_TICK_PERIOD = 5.001f;  // seconds
    /// Counts the attempt that isn't made any more.
    static constexpr int AUTHENTICATION_ATTEMPTS_MAX = 3;
    /// As long as the battle link may take to bring a stalled line back, and some more.
    static constexpr int MOST_UNANSWERED_TICKS = 6;
    static constexpr float ShortestReturn = 1, LongestReturn = 30;  // seconds

    VessikAccess(Updater& updater, IStaticDataAccessor& staticData, NetworkSettings& settings,
                 AnalyticsService& analytics);
    void Dispose();

    /// Throws if nobody has told yet where the game server is. The outcome of what costs or gives something is told
    /// after all others have heard of the answer, the error or the profile. An impatient repeat isn't sent: the one
    /// answer serves both presses, and what the profile shows after a loss is told to the first.
    void Send(const VessikRequest& request, OutcomeHandler onOutcome = {}) { Send(request, true, onOutcome); }
    void Send(const VessikRequest& request, bool encrypted, OutcomeHandler onOutcome = {});
    /// The same has been sent, and its answer may still come.
    bool IsUnderWay(const VessikRequest& request) const;

    /// The key of the sign-in, as base64.
    void SetCryptoKey(const std::string& b64Key);
    /// After two that the server itself has refused, no more goes out.
    void Authorize(const std::string& authKey, bool useMaxAttempts);
    /// For whoever else has lost the server: if it doesn't answer here either, that is one loss, which this channel
    /// tells.
    bool IsLostToo();
    /// The player has signed in elsewhere, and now wants to play here. Nothing else leads back from there.
    void SignInAgain();
    /// He has done something here of which the server may not know yet.
    bool HasReports() const { return !_reports.empty(); }

    /// At the next frame, so that handlers of this channel may ask for it.
    void SafeDisconnect() { _disconnectTrigger = true; }
    void Disconnect();
    VessikConnectionState State() const { return _state; }

    void Update(float deltaTime) override;

    Event<VessikError, const std::string&> OnError;
    /// The name of the server's action and its data.
    Event<const std::string&, const Json&> OnResponse;
    /// With the first profile after each sign-in: whatever was under way on the last connection is done, or won't be.
    Event<> OnSignedIn;

private:
    /// Costs or gives something, and the server hasn't told the outcome yet.
    struct Purchase {
        std::string command;
        std::string_view answer;
        double sentAt;  // by the wall's clock: the server doesn't hurry when the game does
        std::vector<OutcomeHandler> askers;

        bool Serves(const VessikRequest& request) const;
    };
    /// The server has to know it, and takes no harm from a second copy.
    struct Report {
        static constexpr int NotSent = std::numeric_limits<int>::max();

        std::string command;
        int ticksBefore = NotSent;  // on this connection; the answer to the next tick tells that it has arrived
        bool isRepeated = false;    // the server may have had it before
    };
    static constexpr float Never = std::numeric_limits<float>::infinity();

    bool IsOpen() const { return _client.IsConnected() || _client.IsConnecting(); }
    bool TryConnectIfNot();
    void Connect();
    void SendAuthorization();
    void OnClientError(const std::string& message);
    void TellLater(VessikError code, const std::string& message);
    void TellLater(Outcome outcome, const Purchase& purchase);
    void TellNews();

    void SendSpeedTickIfDue();
    void OnTickAnswered();
    bool IsServerSilent() const;

    bool Admit(const VessikRequest& request, const OutcomeHandler& onOutcome);
    void SendReports();

    void OnText(const std::string& text);
    void OnAction(const std::string& action, const Json& data);
    void OnProfile(const Json& data);
    void OnRefusal(VessikError code, const std::string& reason);

    std::string _authKey;
    VessikConnectionState _state = VessikConnectionState::NotConnected;
    int _refusedSignIns = 0;   // since the last profile
    bool _isReplaced = false;  // by another game of the same player
    bool _disconnectTrigger = false;

    float _returnAt = Never;
    float _returnWait = ShortestReturn;  // after the next loss
    bool _isMissed = false;              // somebody would notice a loss
    std::optional<std::pair<VessikError, std::string>> _untold;

    // On the real clock: the server waits also while the game stands still.
    float _lastSpeedTick = 0;
    int _ticksSent = 0, _ticksAnswered = 0;  // on this connection

    std::vector<Purchase> _purchases;      // on this connection, the oldest first, as they are answered
    std::vector<OutcomeHandler> _inDoubt;  // of those that were lost: only the next profile tells whether he has paid
    std::vector<std::pair<OutcomeHandler, Outcome>> _untoldOutcomes;
    std::vector<Report> _reports;

    VessikClient _client;
    Updater& _updater;
    IStaticDataAccessor& _staticData;
    NetworkSettings& _settings;
    AnalyticsService& _analytics;
};

}  // namespace Corvane::Falvora::Services
