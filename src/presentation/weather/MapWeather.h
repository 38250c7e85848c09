/*
 * Hands the weather kind set for a map to the WeatherSystem once, when the component starts.
 */
#pragma once

#include "presentation/weather/WeatherSystem.h"

namespace Corvane::Falvora::Effects {

/// Brings on its map's weather.
class MapWeather : public Component {
public:
    // Must run before OnStart, which uses the reference unchecked.
    void Init(WeatherSystem& weatherSystem) { _weatherSystem = &weatherSystem; }

    void OnStart() override { _weatherSystem->SetWeather(_weather); }
    static void Describe(Type<MapWeather>& type) { type.Fields<&MapWeather::_weather>(); }

private:
    WeatherType _weather = WeatherType::Nothing;
    Ref<WeatherSystem> _weatherSystem;
};

}  // namespace Corvane::Falvora::Effects
