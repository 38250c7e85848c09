#pragma once

#include <fstream>
#include <string>
#include <vector>

#include "engine/base/Json.h"
#include "flight/PhysicalSettings.h"

namespace Corvane {

/// An aircraft as the server sells it.
struct ServerAircraft {
    std::string name;  // Without blanks.
    std::string model, role;
    AircraftStatistics statistics;

    static std::vector<ServerAircraft> All() {
        std::ifstream file("server/data/aircraft.json");
        const Json content = Json::Parse(std::string(std::istreambuf_iterator<char>(file), {}), "aircraft.json");
        std::vector<ServerAircraft> all;
        for (const Json& item : content["aircraft"].Items()) {
            const auto number = [&](const char* name) { return item["stats"][name].Float(); };
            std::string name = item["name"].Text();
            std::erase(name, ' ');
            all.push_back({name,
                           item.Has("model") ? item["model"].Text() : name,
                           item["role"].Text(),
                           {.Speed = number("Speed"),
                            .AfterburnerCoef = number("AfterburnerCoef"),
                            .EngineThrustForce = number("EngineThrustForce"),
                            .HalvingAltitude = number("HalvingAltitude"),
                            .Mass = number("Mass"),
                            .LiftFullCoef = number("LiftFullCoef"),
                            .SoundBarrier = number("SoundBarrier")}});
        }
        return all;
    }

    friend void PrintTo(const ServerAircraft& aircraft, std::ostream* out) { *out << aircraft.name; }
};

}  // namespace Corvane
