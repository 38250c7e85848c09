#pragma once

#include <deque>
#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/platform/IAdverts.h"
#include "engine/platform/IAnalytics.h"
#include "engine/platform/IDevice.h"
#include "engine/platform/IGameServices.h"
#include "engine/platform/IStore.h"
#include "engine/scene/Context.h"
#include "engine/scene/World.h"

namespace Kite {

/// What the stand-ins were asked, in order, as it also stands in the log: the
/// operation, then its arguments. Secrets are left out.
class PlatformRecord {
public:
    void Add(std::string call);

    /// The latest thousand.
    const std::deque<std::string>& Calls() const { return _calls; }
    int Count(std::string_view part) const;
    bool Has(std::string_view part) const { return Count(part) > 0; }
    void Clear() { _calls.clear(); }

private:
    std::deque<std::string> _calls;
};

/// Answers that come some time after the question.
class LaterAnswers {
public:
    void Add(float seconds, std::function<void()> answer);
    void Advance(float seconds);  // gives those that are due; the earliest question first

private:
    struct Answer {
        double due;
        std::function<void()> give;
    };
    double _now = 0;
    std::vector<Answer> _answers;
};

/// How a stand-in answers from now on.
enum class StandInMood { Friendly, Cancels, Fails, Silent };

/// What the stand-ins pretend, authored in "settings/Platform".
struct PlatformSettings {
    struct Product {
        std::string id;
        float price = 0;
        static void Describe(Type<Product>& type);
    };

    std::string applicationId = "application";
    std::string playerName = "Pilot";
    std::string currency = "USD";
    float otherPrice = 0;  // of products that aren't named; 0: the store doesn't know them
    std::vector<Product> products;
    StandInMood signIn = StandInMood::Friendly;
    static void Describe(Type<PlatformSettings>& type);
};

class DesktopGameServices : public IGameServices {
public:
    DesktopGameServices(PlatformRecord& record, LaterAnswers& later) : _record(record), _later(later) {}

    StandInMood mood = StandInMood::Friendly;  // `Fails`: signs in, but without an id
    std::string player = "Pilot";              // each name is an account of its own on this device
    std::string deviceId;

    void Configure(const Wishes& wishes) override;
    void Authenticate(Callback<bool, const std::string&> answer) override;
    void SignOut() override;
    std::string UserId() const override { return _userId; }
    std::string DisplayName() const override { return _userId.empty() ? "" : player; }
    std::string Email() const override;
    std::string IdentityToken() const override;
    std::string ServerCode() const override { return _serverCode; }
    void RequestServerCode(Callback<const std::string&> answer) override;

private:
    PlatformRecord& _record;
    LaterAnswers& _later;
    Wishes _wishes;
    std::string _userId, _serverCode;
};

class DesktopAdverts : public IAdverts {
public:
    DesktopAdverts(PlatformRecord& record, LaterAnswers& later) : _record(record), _later(later) {}

    StandInMood mood = StandInMood::Friendly;  // `Cancels`: the player closes it before the reward
    bool failsToDisplay = false;               // once it is loaded
    float seconds = 2;                         // an advert's length

    void SetKey(const std::string& key) override;
    void Initialize() override;
    bool IsInitialized() const override { return _isInitialized; }
    void SetHasUserConsent(bool hasConsent) override;
    void SetIsAgeRestricted(bool isRestricted) override;
    void LoadRewarded(const std::string& unit) override;
    bool IsRewardedReady(const std::string& unit) const override { return _isInitialized && _ready == unit; }
    void ShowRewarded(const std::string& unit) override;

private:
    PlatformRecord& _record;
    LaterAnswers& _later;
    bool _isInitialized = false;
    std::string _ready;  // the unit that is loaded
};

class DesktopStore : public IStore {
public:
    DesktopStore(PlatformRecord& record, LaterAnswers& later) : _record(record), _later(later) {}

    StandInMood mood = StandInMood::Friendly;
    PlatformSettings settings;

    void Initialize(std::vector<std::string> products) override;
    State GetState() const override { return _state; }
    const StorePrice* PriceOf(std::string_view product) const override;
    void Buy(const std::string& product, int userId) override;

private:
    PlatformRecord& _record;
    LaterAnswers& _later;
    State _state = State::NotInitialized;
    std::map<std::string, StorePrice, std::less<>> _prices;
};

class DesktopEventAnalytics : public IEventAnalytics {
public:
    explicit DesktopEventAnalytics(PlatformRecord& record) : _record(record) {}
    void Activate(const Settings& settings) override;
    bool IsActivated() const override { return _isActivated; }
    void ResumeSession() override { _record.Add("EventAnalytics.ResumeSession"); }
    void PauseSession() override { _record.Add("EventAnalytics.PauseSession"); }
    void ReportEvent(const std::string& name, const AnalyticsValues& values) override;
    void ReportError(const std::string& message, const std::string& stack) override;
    void SetUserId(const std::string& id) override { _record.Add("EventAnalytics.SetUserId " + id); }
    void ReportUser(const AnalyticsValues& attributes) override;
    void SendNow() override { _record.Add("EventAnalytics.SendNow"); }

private:
    PlatformRecord& _record;
    bool _isActivated = false;
};

class DesktopAttribution : public IAttribution {
public:
    explicit DesktopAttribution(PlatformRecord& record) : _record(record) {}
    void SetKey(const std::string&) override { _record.Add("Attribution.SetKey"); }
    void SetApplicationId(const std::string& id) override { _record.Add("Attribution.SetApplicationId " + id); }
    void Start(const std::string&, const std::string& receiver) override {
        _record.Add("Attribution.Start " + receiver);
    }
    void SendEvent(const std::string& name, const Texts& values) override;

private:
    PlatformRecord& _record;
};

class DesktopSocialNetwork : public ISocialNetwork {
public:
    DesktopSocialNetwork(PlatformRecord& record, LaterAnswers& later) : _record(record), _later(later) {}

    StandInMood mood = StandInMood::Friendly;  // anything else never gets ready

    bool IsInitialized() const override { return _isInitialized; }
    void Initialize(Callback<> done) override;
    void ActivateApplication() override { _record.Add("SocialNetwork.ActivateApplication"); }
    void LogEvent(const std::string& name, std::optional<float> sum, const AnalyticsValues& values) override;

private:
    PlatformRecord& _record;
    LaterAnswers& _later;
    bool _isInitialized = false;
};

class DesktopDevice : public IDevice {
public:
    DesktopDevice(PlatformRecord& record, LaterAnswers& later) : _record(record), _later(later) {}

    bool opensPages = false;  // else a page is only noted; tests want no browser
    std::string applicationId = "application";
    SystemInformation graphics;  // what only the renderer knows

    /// Permissions that the player hasn't given yet, each with his answers to coming requests.
    /// A last answer stays. What isn't named here is granted.
    std::map<std::string, std::deque<bool>> permissions;

    bool IsMobile() const override { return false; }
    std::string ApplicationId() const override { return applicationId; }
    std::string UniqueId() const override;
    float DotsPerInch() const override;
    SystemInformation Information() const override;
    std::vector<std::string> Languages() const override;
    void OpenAddress(const std::string& address) override;
    void OpenStorePage() override { _record.Add("Device.OpenStorePage " + applicationId); }
    void OpenApplicationSettings() override { _record.Add("Device.OpenApplicationSettings " + applicationId); }
    void SetLogConsole(bool isShown) override;
    bool HasPermission(const std::string& permission) const override { return !permissions.contains(permission); }
    void RequestPermission(const std::string& permission) override;

private:
    PlatformRecord& _record;
    LaterAnswers& _later;
};

/// The services that a phone offers to a game, where there is no phone: each
/// behaves like a friendly real one, can be told to refuse, and notes what it is
/// asked. A world has it as a part; answers come in later frames.
class DesktopPlatform : public FramePart {
public:
    explicit DesktopPlatform(const PlatformSettings& settings = {});

    /// Offers all services to whoever asks the context for their interfaces.
    void AddTo(Context& context);

    void OnInput() override { later.Advance(Time::UnscaledDelta()); }

    PlatformRecord record;
    LaterAnswers later;
    DesktopGameServices gameServices{record, later};
    DesktopAdverts adverts{record, later};
    DesktopStore store{record, later};
    DesktopEventAnalytics eventAnalytics{record};
    DesktopAttribution attribution{record};
    DesktopSocialNetwork socialNetwork{record, later};
    DesktopDevice device{record, later};
};

}  // namespace Kite
