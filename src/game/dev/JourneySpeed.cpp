#include <algorithm>
#include <cstdio>
#include <fstream>
#include <limits>

#include "core/settings/GraphicSettings.h"
#include "engine/base/EnumNames.h"
#include "game/dev/Journey.h"

// The steps of a journey that tell how fast the game is drawn, and how much memory it takes.

namespace Corvane::Falvora {

Routine Journey::SetGraphicsLevel(Line line) {
    const auto level = EnumFromText<GraphicsLevelType>(line.Word(1));
    if (!level) throw ArgumentError("There is no graphics level " + line.Word(1));
    GraphicSettings::SaveSettingValue(GraphicSettingsType::GraphicsLevel, int(*level));
    GraphicSettings::ApplySetting(GraphicSettingsType::GraphicsLevel);
    GraphicSettings::ApplySetting(GraphicSettingsType::ViewDistance);
    co_return;
}

Routine Journey::MeasureFrames(Line line) {
    constexpr int FramesOfLoading = 3;  // what a player's card gets behind the loading screen, it gets here
    const float seconds = std::stof(line.Word(1));
    const bool hurried = std::exchange(_hurries, true);
    _game.graphics.isDrawing = true;
    for (int i = 0; i < FramesOfLoading; ++i) co_await NextFrame();

    std::vector<double> milliseconds;
    for (float time = 0; time < seconds || milliseconds.empty(); time += Time::UnscaledDelta()) {
        const double start = SystemClock().Seconds();
        co_await NextFrame();
        milliseconds.push_back((SystemClock().Seconds() - start) * 1000);
    }
    _hurries = hurried;
    DrawIfWatched();

    const auto worstFrame = std::ranges::max_element(milliseconds) - milliseconds.begin();
    std::ranges::sort(milliseconds);
    const std::size_t count = milliseconds.size();
    std::printf("      %zu frames: median %.1f ms, 95th percentile %.1f ms, worst %.1f ms (frame %td)\n", count,
                milliseconds[count / 2], milliseconds[count * 95 / 100], milliseconds.back(), worstFrame);
}

Routine Journey::MeasureMemory(Line line) {
    std::ifstream status("/proc/self/status");
    for (std::string word; status >> word && word != "VmRSS:";) {
    }
    float kilobytes = 0;
    status >> kilobytes;
    const float megabytes = kilobytes / 1024;
    std::printf("      %.1f MB\n", megabytes);
    if (megabytes > line.Number(1, std::numeric_limits<float>::max())) throw InvalidOperationError("That is too much");
    co_return;
}

}  // namespace Corvane::Falvora
