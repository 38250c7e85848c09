#pragma once

#include <cstdint>
#include <string>

#include "core/json/JsonRecord.h"

namespace Corvane::Falvora::Model {

enum class Holidays { None, Helloween, NewYear, LunarNewYear };

/// Where the game server is, and what it is like.
struct ServerConfig {
    static void Describe(JsonRecord<ServerConfig>& json);

    std::string ServerName;
    std::string IP;
    std::string IPv6;  // tried after the other; may be missing
    std::int32_t Port = 0;
    Holidays Holiday = Holidays::None;
    std::string Version;  // of its data
    bool IsBeta = false;
};

/// Switches of the whole project.
struct ProjectConfig {
    static void Describe(JsonRecord<ProjectConfig>& json);

    std::string RichCountryCurrencies;
    bool SimpleRateUs = false;
    bool EnableDefaultFlipDown = false;
    float UfoRespawnInterval = 0;  // seconds
    bool ShowRateUsAfterTutorial = false;
};

/// The gateway's first answer.
struct StaticGameConfig {
    static void Describe(JsonRecord<StaticGameConfig>& json);

    ProjectConfig Project;
    ServerConfig Server;
    bool IsBeta() const { return Server.IsBeta; }
};

}  // namespace Corvane::Falvora::Model
