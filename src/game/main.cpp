#include <algorithm>
#include <chrono>
#include <optional>
#include <thread>

#include "core/settings/LanguageSettings.h"
#include "game/GameWorld.h"
#include "game/Options.h"
#include "game/dev/Journey.h"
#include "net/NetworkSettings.h"

using namespace Corvane;
using namespace Corvane::Falvora;

namespace {

/// Waits until the next picture is due, where the screen itself doesn't.
class FramePace {
public:
    void Wait(int framesPerSecond) {
        using namespace std::chrono;
        _next += duration_cast<steady_clock::duration>(duration<double>(1.0 / std::max(1, framesPerSecond)));
        auto now = steady_clock::now();
        if (_next < now) _next = now;  // late: don't hurry after it
        std::this_thread::sleep_until(_next);
    }

private:
    std::chrono::steady_clock::time_point _next = std::chrono::steady_clock::now();
};

}  // namespace

#if __has_feature(address_sanitizer)
/// Drivers stay in memory once loaded; otherwise the leak check takes what they keep for lost.
extern "C" int dlclose(void*) {
    return 0;
}
#endif

int main(int count, char** arguments) {
    Options options;
    if (const auto status = options.Read(count, arguments)) return *status;

    Log::ShowFrom(options.isVerbose ? LogLevel::Information : LogLevel::Warning);

    bool isJourney = !options.journey.empty();
    auto clock = std::make_shared<JourneyClock>();
    GameWorld::Setup setup;
    setup.assets = options.assets;
    setup.data = options.data;
    if (isJourney) setup.clock = clock;
    setup.window = Window::Open({.title = "Falvora",
                                 .width = options.width,
                                 .height = options.height,
                                 .isFullScreen = options.isFullScreen,
                                 .isOffscreen = options.isOffscreen,
                                 .mostWidth = isJourney ? Journey::MostWidth : 0,
                                 .mostHeight = isJourney ? Journey::MostHeight : 0});
    if (!isJourney && !options.isOffscreen && (!setup.window || setup.window->IsOffscreen())) {
        Log::Error("The game can't open its window. It needs a desktop, and a graphics driver with OpenGL ES 3.");
        return 1;
    }
    setup.hasSound = !isJourney;
    setup.hasDeviceInput = !isJourney;
    std::optional<LogCapture> log;
    if (isJourney) log.emplace();
    GameWorld game(std::move(setup));
    LanguageSettings::Restore(options.language.empty() ? game.platform.device.Languages()
                                                       : std::vector{options.language});
    if (!options.server.empty()) {
        auto network = game.assets.Load<NetworkSettings>("settings/Network");
        network->ProductionProxies = network->DevelopmentProxies = {"https://" + options.server + "/"};
    }
    game.platform.device.opensPages = !isJourney;
    game.platform.store.mood = options.store;
    game.platform.adverts.mood = options.adverts;
    if (options.battle) DevBattle::Order() = *options.battle;
    game.world.scenes->Load(options.battle ? DevBattle::Scene : options.scene);

    std::unique_ptr<Journey> journey;
    if (isJourney) journey = std::make_unique<Journey>(game, *clock, *log, options);

    FramePace pace;
    while (!game.world.application.isQuitting && !(journey && journey->IsDone())) {
        game.Frame();
        if (journey) journey->AfterFrame();
        game.graphics.ShowPicture();
        if (!clock->isFast) pace.Wait(game.graphics.Pace().mostASecond);
    }
    if (!journey) return 0;
    bool hasThrown = std::ranges::any_of(log->Lines(), &LogLine::isException);
    return journey->HasFailed() || !journey->IsDone() || hasThrown ? 1 : 0;
}
