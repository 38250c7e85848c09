#include <benchmark/benchmark.h>

#include <memory>
#include <nlohmann/json.hpp>

#include "core/json/JsonMappingExtension.h"

using namespace Corvane::Falvora;
using Kite::Json;

namespace {

struct MeasuredSlot {
    std::string SlotId;
    std::vector<int> ObjectKeys;
    static void Describe(JsonRecord<MeasuredSlot>& json) {
        json.Field<&MeasuredSlot::SlotId>("slot_id");
        json.Field<&MeasuredSlot::ObjectKeys>("object_keys");
    }
};

struct MeasuredLevel {
    int Level = 0, Price = 0;
    float Chance = 0;
    Json Parameters;
    static void Describe(JsonRecord<MeasuredLevel>& json) {
        json.Field<&MeasuredLevel::Level>("level");
        json.Field<&MeasuredLevel::Chance>("chance");
        json.Field<&MeasuredLevel::Price>("count");
        json.Field<&MeasuredLevel::Parameters>("parameters");
    }
};

struct MeasuredGroup {
    std::string Name;
    std::vector<MeasuredLevel> Levels;
    static void Describe(JsonRecord<MeasuredGroup>& json) {
        json.Field<&MeasuredGroup::Name>("name");
        json.Field<&MeasuredGroup::Levels>("items");
    }
};

struct MeasuredItem {
    int Key = 0, Group = 0, Tier = 0, Flag = 0, RespawnCount = 0, Rarity = 0;
    std::string Name, PrefabName, NameKey, RoleKey, ShortName;
    float Mass = 0, AfterburnerCoef = 0, LiftFullCoef = 0, SoundBarrier = 0, HalvingAltitude = 0;
    std::vector<MeasuredSlot> Slots;
    std::vector<MeasuredGroup> Upgrades;
    static void Describe(JsonRecord<MeasuredItem>& json) {
        json.Field<&MeasuredItem::Key>("key");
        json.Field<&MeasuredItem::Group>("group_key");
        json.Field<&MeasuredItem::Name>("name");
        json.Field<&MeasuredItem::PrefabName>("game_model_name");
        json.Field<&MeasuredItem::Tier>("level");
        json.Field<&MeasuredItem::NameKey>("LocalizationName").IsParameter().IsOptional();
        json.Field<&MeasuredItem::Rarity>("Rarity").IsParameter().IsOptional();
        json.Field<&MeasuredItem::RoleKey>("LocalizationRole").IsParameter();
        json.Field<&MeasuredItem::ShortName>("ShortName").IsParameter();
        json.Field<&MeasuredItem::Flag>("Flag").IsParameter();
        json.Field<&MeasuredItem::Mass>("Mass").IsParameter();
        json.Field<&MeasuredItem::RespawnCount>("RespawnCount").IsParameter();
        json.Field<&MeasuredItem::AfterburnerCoef>("AfterburnerCoef").IsParameter();
        json.Field<&MeasuredItem::LiftFullCoef>("LiftFullCoef").IsParameter();
        json.Field<&MeasuredItem::SoundBarrier>("SoundBarrier").IsParameter();
        json.Field<&MeasuredItem::HalvingAltitude>("HalvingAltitude").IsParameter();
        json.Field<&MeasuredItem::Slots>("slots").IsOptional();
        json.Field<&MeasuredItem::Upgrades>("upgrades").IsOptional();
    }
};

/// 500 aircraft as the gateway sends them, with eleven slots and four groups of ten upgrade levels each.
const std::string& ItemsText() {
    static const std::string text = [] {
        const char* names[] = {"Hitpoints", "Fuel", "FuelRegen", "FuelSpend", "Visibility", "RadarPower", "Speed"};
        Json items = Json::Array();
        for (int i = 0; i < 500; i++) {
            Json parameters = Json::Object({{"LocalizationName", "Items/Aircraft" + std::to_string(i)},
                                            {"LocalizationRole", "Roles/Interceptor"},
                                            {"ShortName", "A-" + std::to_string(i)},
                                            {"Flag", i % 8},
                                            {"Mass", 9500.5},
                                            {"RespawnCount", 3},
                                            {"AfterburnerCoef", 1.35},
                                            {"LiftFullCoef", 0.82},
                                            {"SoundBarrier", 340.29},
                                            {"HalvingAltitude", 12000}});
            for (const char* name : names) parameters.Set(name, 100.25 + i);
            Json slots = Json::Array();
            for (int slot = 0; slot < 11; slot++) {
                slots.Add(
                    Json::Object({{"slot_id", std::to_string(slot)}, {"object_keys", Json::Array({1, 22, 333, i})}}));
            }
            Json groups = Json::Array();
            for (int group = 0; group < 4; group++) {
                Json levels = Json::Array();
                for (int level = 1; level <= 10; level++) {
                    levels.Add(Json::Object({{"level", level},
                                             {"chance", 0.75},
                                             {"count", level * 1500},
                                             {"parameters", Json::Object({{names[group], 100.5 + level * i}})}}));
                }
                groups.Add(Json::Object({{"name", names[group]}, {"items", levels}}));
            }
            items.Add(Json::Object({{"key", i + 1},
                                    {"group_key", 1},
                                    {"name", "aircraft_" + std::to_string(i)},
                                    {"game_model_name", "Interceptor" + std::to_string(i)},
                                    {"level", 1 + i % 3},
                                    {"custom_parameters", parameters},
                                    {"slots", slots},
                                    {"upgrades", groups}}));
        }
        return items.ToString();
    }();
    return text;
}

}  // namespace

/// What the JSON library alone needs: the measure for the two below.
static void ParseItemsWithLibraryAlone(benchmark::State& state) {
    for (auto _ : state) benchmark::DoNotOptimize(nlohmann::ordered_json::parse(ItemsText()));
    state.SetBytesProcessed(state.iterations() * ItemsText().size());
}
BENCHMARK(ParseItemsWithLibraryAlone)->Unit(benchmark::kMillisecond);

static void ParseItems(benchmark::State& state) {
    for (auto _ : state) benchmark::DoNotOptimize(Json::Parse(ItemsText()));
}
BENCHMARK(ParseItems)->Unit(benchmark::kMillisecond);

static void ParseAndMapItems(benchmark::State& state) {
    for (auto _ : state) {
        benchmark::DoNotOptimize(JsonMappingExtension::Deserialize<std::vector<MeasuredItem>>(ItemsText()));
    }
}
BENCHMARK(ParseAndMapItems)->Unit(benchmark::kMillisecond);
