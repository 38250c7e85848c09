#include <benchmark/benchmark.h>

#include "engine/base/Log.h"

using namespace Kite;

/// What one hidden line costs while somebody listens.
static void LogLineToAListener(benchmark::State& state) {
    Log::ShowFrom(LogLevel::Error);
    size_t length = 0;
    Log::Listening listener([&](const LogLine& line) { length += line.text.size(); });
    for (auto _ : state) Log::Information("a line of the usual length, as the game writes them");
    benchmark::DoNotOptimize(length);
}
BENCHMARK(LogLineToAListener);
