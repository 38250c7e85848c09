#include "engine/platform/DesktopPlatform.h"

#include <SDL2/SDL.h>
#include <sodium.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdlib>
#include <fstream>
#include <sstream>

#include "engine/base/Log.h"
#include "engine/base/Text.h"

namespace Kite {

namespace {

constexpr float QuickAnswer = 0.1f;  // seconds that a service thinks
constexpr float PlayersAnswer = 1;   // seconds that a player takes for a question

std::string BytesAsHex(const unsigned char* bytes, std::size_t count) {
    std::string text(count * 2 + 1, '\0');
    sodium_bin2hex(text.data(), text.size(), bytes, count);
    text.pop_back();
    return text;
}

/// Always the same for the same text, and says nothing about it.
std::string Fingerprint(std::string_view purpose, std::string_view text) {
    std::array<unsigned char, 16> hash;
    crypto_generichash(hash.data(), hash.size(), reinterpret_cast<const unsigned char*>(text.data()), text.size(),
                       reinterpret_cast<const unsigned char*>(purpose.data()), purpose.size());
    return BytesAsHex(hash.data(), hash.size());
}

std::string ValueAsText(const AnalyticsValue& value) {
    return std::visit(
        [](const auto& plain) -> std::string {
            using Plain = std::decay_t<decltype(plain)>;
            if constexpr (std::is_same_v<Plain, std::string>) {
                return plain;
            } else if constexpr (std::is_same_v<Plain, bool>) {
                return plain ? "true" : "false";
            } else if constexpr (std::is_floating_point_v<Plain>) {
                return NumberText(plain);
            } else {
                return std::to_string(plain);
            }
        },
        value);
}

std::string ListValues(const AnalyticsValues& values) {
    std::string list;
    for (auto& [name, value] : values) list += " " + name + "=" + ValueAsText(value);
    return list;
}

int ReadProcessorFrequency() {
    std::ifstream file("/proc/cpuinfo");
    float fastest = 0;
    for (std::string line; std::getline(file, line);) {
        if (!line.starts_with("cpu MHz")) continue;
        std::string_view number = std::string_view(line).substr(line.find(':') + 1);
        fastest = std::max(fastest, ParseNumber<float>(number).value_or(0));
    }
    return int(fastest);
}

}  // namespace

void PlatformRecord::Add(std::string call) {
    constexpr std::size_t MostCalls = 1000;
    Log::Information(call);
    _calls.push_back(std::move(call));
    if (_calls.size() > MostCalls) _calls.pop_front();
}

int PlatformRecord::Count(std::string_view part) const {
    return int(std::count_if(_calls.begin(), _calls.end(),
                             [part](const std::string& call) { return call.find(part) != std::string::npos; }));
}

void LaterAnswers::Add(float seconds, std::function<void()> answer) {
    _answers.push_back({_now + seconds, std::move(answer)});
}

void LaterAnswers::Advance(float seconds) {
    _now += seconds;
    while (true) {  // an answer may lead to the next question
        auto next = std::min_element(_answers.begin(), _answers.end(),
                                     [](const Answer& a, const Answer& b) { return a.due < b.due; });
        if (next == _answers.end() || next->due >= _now) return;
        std::function<void()> give = std::move(next->give);
        _answers.erase(next);
        give();
    }
}

void PlatformSettings::Product::Describe(Type<Product>& type) {
    type.Fields<&Product::id, &Product::price>();
}

void PlatformSettings::Describe(Type<PlatformSettings>& type) {
    type.Fields<&PlatformSettings::applicationId, &PlatformSettings::playerName, &PlatformSettings::currency,
                &PlatformSettings::otherPrice, &PlatformSettings::signIn>();
    type.Field<&PlatformSettings::products>("Product");
}

// ---- signing in ----

void DesktopGameServices::Configure(const Wishes& wishes) {
    _record.Add("GameServices.Configure");
    _wishes = wishes;
}

void DesktopGameServices::Authenticate(Callback<bool, const std::string&> answer) {
    _record.Add("GameServices.Authenticate");
    if (mood == StandInMood::Silent) return;
    _later.Add(QuickAnswer, [this, answer] {
        if (mood == StandInMood::Cancels) return answer.Guarded(false, "Cancelled by the player");
        _userId.clear();
        if (mood == StandInMood::Friendly) {
            _userId = "local-" + Fingerprint("game account", deviceId + player);
            _serverCode.clear();
            if (_wishes.serverCode) RequestServerCode({});
        }
        answer.Guarded(true, "");
    });
}

void DesktopGameServices::SignOut() {
    _record.Add("GameServices.SignOut");
    _userId.clear();
    _serverCode.clear();
}

std::string DesktopGameServices::Email() const {
    return _userId.empty() || !_wishes.email ? "" : _userId + "@localhost";
}

std::string DesktopGameServices::IdentityToken() const {
    return _userId.empty() || !_wishes.identityToken ? "" : Fingerprint("identity token", deviceId + player);
}

void DesktopGameServices::RequestServerCode(Callback<const std::string&> answer) {
    _record.Add("GameServices.RequestServerCode");
    if (mood == StandInMood::Silent || _userId.empty()) return;
    std::array<unsigned char, 16> code;
    randombytes_buf(code.data(), code.size());
    _serverCode = BytesAsHex(code.data(), code.size());
    _later.Add(0, [answer, given = _serverCode] { answer.Guarded(given); });
}

// ---- adverts ----

void DesktopAdverts::SetKey(const std::string&) {
    _record.Add("Adverts.SetKey");
}

void DesktopAdverts::Initialize() {
    _record.Add("Adverts.Initialize");
    if (mood == StandInMood::Silent) return;
    _later.Add(QuickAnswer, [this] {
        _isInitialized = true;
        OnInitialized();
    });
}

void DesktopAdverts::SetHasUserConsent(bool hasConsent) {
    _record.Add(hasConsent ? "Adverts.SetHasUserConsent true" : "Adverts.SetHasUserConsent false");
}

void DesktopAdverts::SetIsAgeRestricted(bool isRestricted) {
    _record.Add(isRestricted ? "Adverts.SetIsAgeRestricted true" : "Adverts.SetIsAgeRestricted false");
}

void DesktopAdverts::LoadRewarded(const std::string& unit) {
    constexpr int NothingToShow = 204;
    _record.Add("Adverts.LoadRewarded " + unit);
    if (mood == StandInMood::Silent) return;
    _later.Add(QuickAnswer, [this, unit] {
        if (mood == StandInMood::Fails) return OnLoadFailed(unit, NothingToShow);
        _ready = unit;
        OnLoaded(unit);
    });
}

void DesktopAdverts::ShowRewarded(const std::string& unit) {
    constexpr int NotReady = -24, CannotPlay = -1;
    _record.Add("Adverts.ShowRewarded " + unit);
    if (mood == StandInMood::Silent) return;
    bool isReady = IsRewardedReady(unit);
    if (!isReady || failsToDisplay) {
        _ready.clear();
        return _later.Add(0, [this, unit, isReady] { OnDisplayFailed(unit, isReady ? CannotPlay : NotReady); });
    }
    _ready.clear();
    _later.Add(0, [this, unit] { OnDisplayed(unit); });
    _later.Add(seconds, [this, unit] {
        if (mood != StandInMood::Cancels) OnReward(unit);
        OnHidden(unit);
    });
}

// ---- the store ----

void DesktopStore::Initialize(std::vector<std::string> products) {
    _record.Add("Store.Initialize with " + std::to_string(products.size()) + " products");
    _state = State::Initializing;
    if (mood == StandInMood::Silent) return;
    _later.Add(QuickAnswer, [this, products = std::move(products)] {
        for (const std::string& id : products) {
            auto named = std::find_if(settings.products.begin(), settings.products.end(),
                                      [&](const PlatformSettings::Product& product) { return product.id == id; });
            float price = named == settings.products.end() ? settings.otherPrice : named->price;
            if (price > 0) _prices[id] = {std::llround(WidenDecimal(price) * 1e6), settings.currency};
        }
        _state = State::Initialized;
    });
}

const StorePrice* DesktopStore::PriceOf(std::string_view product) const {
    auto found = _prices.find(product);
    return found == _prices.end() ? nullptr : &found->second;
}

void DesktopStore::Buy(const std::string& product, int userId) {
    _record.Add("Store.Buy " + product + " for " + std::to_string(userId));
    if (mood == StandInMood::Silent) return;
    _later.Add(PlayersAnswer, [this, product] {
        bool isBought = mood == StandInMood::Friendly && PriceOf(product);
        isBought ? OnBought(product) : OnFailed(product);
    });
}

// ---- analytics ----

void DesktopEventAnalytics::Activate(const Settings& settings) {
    _record.Add(settings.isUpdate ? "EventAnalytics.Activate as update" : "EventAnalytics.Activate");
    _isActivated = true;
}

void DesktopEventAnalytics::ReportEvent(const std::string& name, const AnalyticsValues& values) {
    _record.Add("EventAnalytics.ReportEvent " + name + ListValues(values));
}

void DesktopEventAnalytics::ReportError(const std::string& message, const std::string&) {
    _record.Add("EventAnalytics.ReportError " + message);
}

void DesktopEventAnalytics::ReportUser(const AnalyticsValues& attributes) {
    _record.Add("EventAnalytics.ReportUser" + ListValues(attributes));
}

void DesktopAttribution::SendEvent(const std::string& name, const Texts& values) {
    std::string list;
    for (auto& [key, value] : values) list += " " + key + "=" + value;
    _record.Add("Attribution.SendEvent " + name + list);
}

void DesktopSocialNetwork::Initialize(Callback<> done) {
    _record.Add("SocialNetwork.Initialize");
    if (mood != StandInMood::Friendly) return;
    _later.Add(QuickAnswer, [this, done] {
        _isInitialized = true;
        done.Guarded();
    });
}

void DesktopSocialNetwork::LogEvent(const std::string& name, std::optional<float> sum, const AnalyticsValues& values) {
    _record.Add("SocialNetwork.LogEvent " + name + (sum ? " sum=" + NumberText(*sum) : "") + ListValues(values));
}

// ---- the device ----

std::string DesktopDevice::UniqueId() const {
    std::string id;
    for (const char* path : {"/etc/machine-id", "/var/lib/dbus/machine-id", "/etc/hostname"}) {
        if (id.empty()) std::getline(std::ifstream(path) >> std::ws, id);
    }
    return Fingerprint(applicationId, id);  // the machine's own id is nobody's business
}

float DesktopDevice::DotsPerInch() const {
    float dots = 0;
    bool isKnown = SDL_WasInit(SDL_INIT_VIDEO) && SDL_GetDisplayDPI(0, &dots, nullptr, nullptr) == 0;
    return isKnown ? dots : 0;
}

std::vector<std::string> DesktopDevice::Languages() const {
    const auto setting = [](const char* name) {
        const char* text = std::getenv(name);
        return std::string(text ? text : "");
    };
    std::string locales;
    for (const char* name : {"LC_ALL", "LC_MESSAGES", "LANG"})
        if (locales.empty()) locales = setting(name);
    if (locales != "C") locales = setting("LANGUAGE") + ":" + locales;  // a list, which only the plain locale overrules
    std::vector<std::string> codes;
    std::istringstream list(locales);
    for (std::string locale; std::getline(list, locale, ':');)
        if (!locale.empty()) codes.push_back(locale.substr(0, locale.find_first_of("_.@")));
    return codes;
}

SystemInformation DesktopDevice::Information() const {
    SystemInformation information = graphics;
    information.processorFrequency = ReadProcessorFrequency();
    information.processorCount = SDL_GetCPUCount();
    information.systemMemory = SDL_GetSystemRAM();
    return information;
}

void DesktopDevice::OpenAddress(const std::string& address) {
    if (!address.starts_with("https://") && !address.starts_with("http://")) {
        return Log::Error("Not the address of a web page: " + address);
    }
    _record.Add("Device.OpenAddress " + address);
    if (opensPages && SDL_OpenURL(address.c_str()) != 0)
        Log::Warning("No browser opened: " + std::string(SDL_GetError()));
}

void DesktopDevice::SetLogConsole(bool isShown) {
    _record.Add(isShown ? "Device.SetLogConsole true" : "Device.SetLogConsole false");
}

void DesktopDevice::RequestPermission(const std::string& permission) {
    _record.Add("Device.RequestPermission " + permission);
    _later.Add(QuickAnswer, [this, permission] {
        auto asked = permissions.find(permission);
        if (asked == permissions.end() || asked->second.empty()) return;
        bool isGranted = asked->second.front();
        if (asked->second.size() > 1) asked->second.pop_front();
        if (isGranted) permissions.erase(asked);
    });
}

// ---- all of them ----

DesktopPlatform::DesktopPlatform(const PlatformSettings& settings) {
    if (sodium_init() < 0) Log::Error("The crypto library does not work");
    device.applicationId = settings.applicationId;
    gameServices.mood = settings.signIn;
    gameServices.player = settings.playerName;
    gameServices.deviceId = device.UniqueId();
    store.settings = settings;
}

void DesktopPlatform::AddTo(Context& context) {
    context.AddInstance<IGameServices>(gameServices);
    context.AddInstance<IAdverts>(adverts);
    context.AddInstance<IStore>(store);
    context.AddInstance<IEventAnalytics>(eventAnalytics);
    context.AddInstance<IAttribution>(attribution);
    context.AddInstance<ISocialNetwork>(socialNetwork);
    context.AddInstance<IDevice>(device);
}

}  // namespace Kite
