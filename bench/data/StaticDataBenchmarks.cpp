#include <benchmark/benchmark.h>

#include "data/StaticItemsData.h"
#include "server/content/Content.h"

namespace Corvane::Falvora {

/// The item catalogue as the gateway sends it, filled up to 500 items with copies of the real ones.
static const std::string& LargeCatalogue() {
    static const std::string text = [] {
        Server::Json catalogue = Server::Content::Load("server/data").answers.items;
        Server::Json& items = catalogue["items"];
        catalogue["upgrade_points"].clear();
        for (size_t i = 0; items.size() < 500; i++) {
            Server::Json copy = items[i];
            copy["key"] = 100000 + i;
            items.push_back(copy);
        }
        return catalogue.dump();
    }();
    return text;
}

static void ItemCatalogueParsed(benchmark::State& state) {
    for (auto _ : state) benchmark::DoNotOptimize(Json::Parse(LargeCatalogue()));
    state.SetBytesProcessed(int64_t(state.iterations() * LargeCatalogue().size()));
}
BENCHMARK(ItemCatalogueParsed)->Unit(benchmark::kMillisecond);

/// At most four times as long as parsing alone.
static void ItemCatalogueParsedAndMapped(benchmark::State& state) {
    for (auto _ : state) {
        StaticItemsData items(Json::Parse(LargeCatalogue()));
        benchmark::DoNotOptimize(items);
    }
}
BENCHMARK(ItemCatalogueParsedAndMapped)->Unit(benchmark::kMillisecond);

}  // namespace Corvane::Falvora
