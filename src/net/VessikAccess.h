#pragma once

#include <limits>
#include <string>
#include <string_view>
#include <vector>

#include "core/Updater.h"
#include "data/IStaticDataAccessor.h"
#include "net/NetworkSettings.h"
#include "net/VessikClient.h"
#include "net/VessikError.h"
#include "net/VessikRequest.h"
#include "services/analytics/AnalyticsService.h"

namespace Corvane::Falvora::Services {

enum class VessikConnectionState { NotConnected, Establishing, Connected, Authorized };

namespace VessikActionsList {
/// The server has accepted the sign-in.
inline constexpr const char* UPDATE_PROFILE = "UpdateProfile";
}  // namespace VessikActionsList

/// The command channel to the game server: one for the whole run. After a loss it returns by itself, waiting longer
/// each time, or at once when something is sent, and signs in anew. One text from the server is handled per frame.
/// Every loss is told once as ReadWriteError, and what was under way is lost with it; failed returns are told only if
/// somebody has sent something.
class VessikAccess : public Tracked, public IUpdatable {
public:
    static constexpr float SPEED_TICK_PERIOD = 5.001f;  // seconds
    /// Counts the attempt that is refused.
    static constexpr int AUTHENTICATION_ATTEMPTS_MAX = 3;
    /// As long as the battle link may take to bring a stalled line back, and some more.
    static constexpr int MOST_UNANSWERED_TICKS = 6;
    static constexpr float ShortestReturn = 1, LongestReturn = 30;  // seconds

    VessikAccess(Updater& updater, IStaticDataAccessor& staticData, NetworkSettings& settings,
                 AnalyticsService& analytics);
    void Dispose();

    /// Throws if nobody has told yet where the game server is.
    void Send(const VessikRequest& request) { Send(request, true); }
    void Send(const VessikRequest& request, bool encrypted);

    /// The key of the sign-in, as base64.
    void SetCryptoKey(const std::string& b64Key);
    /// After two that the server itself has refused, no more goes out.
    void Authorize(const std::string& authKey, bool useMaxAttempts);

    /// At the next frame, so that handlers of this channel may ask for it.
    void SafeDisconnect() { _disconnectTrigger = true; }
    void Disconnect();
    VessikConnectionState State() const { return _state; }

    void Update(float deltaTime) override;

    Event<VessikError, const std::string&> OnError;
    /// The name of the server's action and its data.
    Event<const std::string&, const Json&> OnResponse;

private:
    /// Costs the player something, and the server hasn't told the outcome yet.
    struct Purchase {
        std::string command;
        std::string_view answer;
        double sentAt;  ///< by the wall's clock: the server doesn't hurry when the game does
    };

    bool TryConnectIfNot();
    bool Connect();
    void SendAuthorization();
    bool Admit(const VessikRequest& request, const std::string& command);
    void SendSpeedTickIfDue();
    bool IsServerSilent() const;
    void OnClientError(const std::string& message);
    void OnText(const std::string& text);
    void OnAction(const std::string& action, const Json& data);

    static constexpr float Never = std::numeric_limits<float>::infinity();

    std::string _authKey;
    int _authenticationAttempts = 0;  ///< that the server has refused since the last profile
    float _lastSpeedTick = 0;         ///< on the real clock: the server waits also while the game stands still
    float _returnAt = Never;
    float _returnWait = 0;    ///< before the next return; 0 if the server's last word was an error
    bool _isMissed = false;   ///< somebody would notice a loss
    bool _isInDoubt = false;  ///< a purchase was lost; only the next profile tells whether the player has paid
    bool _disconnectTrigger = false;
    VessikConnectionState _state = VessikConnectionState::NotConnected;
    std::vector<Purchase> _purchases;
    VessikClient _client;
    Updater& _updater;
    IStaticDataAccessor& _staticData;
    NetworkSettings& _settings;
    AnalyticsService& _analytics;
};

}  // namespace Corvane::Falvora::Services
