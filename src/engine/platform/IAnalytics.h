#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <utility>
#include <variant>
#include <vector>

#include "engine/scene/Event.h"

namespace Kite {

/// A named value that keeps its type on the way to the partner.
using AnalyticsValue = std::variant<std::int32_t, std::int64_t, float, double, bool, std::string>;
using AnalyticsValues = std::vector<std::pair<std::string, AnalyticsValue>>;  // in the order of sending

/// Counts what happens in the game.
class IEventAnalytics {
public:
    struct Settings {
        std::string apiKey;
        int sessionTimeoutSeconds = 300;
        bool tracksLocation = true;
        bool writesLogs = false;
        bool collectsInstalledApps = false;
        bool isUpdate = false;  // the first start counts as one of an older installation
    };

    virtual ~IEventAnalytics() = default;
    virtual void Activate(const Settings& settings) = 0;
    virtual bool IsActivated() const = 0;
    virtual void ResumeSession() = 0;
    virtual void PauseSession() = 0;
    virtual void ReportEvent(const std::string& name, const AnalyticsValues& values) = 0;
    virtual void ReportError(const std::string& message, const std::string& stack) = 0;
    virtual void SetUserId(const std::string& id) = 0;
    virtual void ReportUser(const AnalyticsValues& attributes) = 0;
    virtual void SendNow() = 0;  // what it has gathered
};

/// Finds out which advertisement brought a player.
class IAttribution {
public:
    using Texts = std::vector<std::pair<std::string, std::string>>;

    virtual ~IAttribution() = default;
    virtual void SetKey(const std::string& developerKey) = 0;
    virtual void SetApplicationId(const std::string& id) = 0;
    virtual void Start(const std::string& developerKey, const std::string& receiver) = 0;
    virtual void SendEvent(const std::string& name, const Texts& values) = 0;
};

/// Tells a social network what its members do in the game.
class ISocialNetwork {
public:
    virtual ~ISocialNetwork() = default;
    virtual bool IsInitialized() const = 0;
    virtual void Initialize(Callback<> done) = 0;
    virtual void ActivateApplication() = 0;
    virtual void LogEvent(const std::string& name, std::optional<float> sum, const AnalyticsValues& values) = 0;
};

}  // namespace Kite
