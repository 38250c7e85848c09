#pragma once

#include <string>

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

/// The command channel to the game server: one for the whole run. It connects when the first command is sent, and again
/// with the first one after a loss, signs in anew by itself, and keeps the connection alive. One text from the server
/// is handled per frame. Commands that can't be delivered are reported and dropped.
class VessikAccess : public Tracked, public IUpdatable {
public:
    static constexpr float SPEED_TICK_PERIOD = 5.001f;  // seconds
    /// Counts the attempt that is refused.
    static constexpr int AUTHENTICATION_ATTEMPTS_MAX = 3;

    VessikAccess(Updater& updater, IStaticDataAccessor& staticData, NetworkSettings& settings,
                 AnalyticsService& analytics);
    void Dispose();

    /// Throws if nobody has told yet where the game server is.
    void Send(const VessikRequest& request) { Send(request, true); }
    void Send(const VessikRequest& request, bool encrypted);

    /// The key of the sign-in, as base64.
    void SetCryptoKey(const std::string& b64Key);
    /// Between two profiles only two counted attempts go out; after that this run connects no more.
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
    void TryConnectIfNot();
    void SendSpeedTickIfDue();
    void OnClientError(const std::string& message);
    void OnText(const std::string& text);
    void OnAction(const std::string& action, const Json& data);

    std::string _authKey;
    int _authenticationAttempts = 0;
    float _lastSpeedTick = 0;  ///< on the real clock: the server waits also while the game stands still
    bool _disconnectTrigger = false;
    VessikConnectionState _state = VessikConnectionState::NotConnected;
    VessikClient _client;
    Updater& _updater;
    IStaticDataAccessor& _staticData;
    AnalyticsService& _analytics;
};

}  // namespace Corvane::Falvora::Services
