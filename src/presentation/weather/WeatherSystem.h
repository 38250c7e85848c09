#pragma once

#include <vector>

#include "presentation/weather/Weather.h"

namespace Corvane::Falvora::Effects {

/// All kinds of weather that a battle can have, of which one is shown.
class WeatherSystem : public Component {
public:
    void SetWeather(WeatherType weatherType) {
        for (const Ref<Weather>& weather : _weatherList) weather->SetState(weather->WeatherType() == weatherType);
    }

    static void Describe(Type<WeatherSystem>& type) { type.Fields<&WeatherSystem::_weatherList>(); }

private:
    std::vector<Ref<Weather>> _weatherList;
};

}  // namespace Corvane::Falvora::Effects
