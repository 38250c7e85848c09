/*
 * Switches the objects of one kind of weather on or off together.
 */
#pragma once

#include <vector>

#include "core/Namespaces.h"

namespace Corvane::Falvora::Effects {

enum class WeatherType { Nothing, HeavyRain };

/// The objects that make up one kind of weather.
class Weather : public Component {
public:
    // The enum needs its namespace here, because this method's name hides it within the class.
    Effects::WeatherType WeatherType() const { return _weatherType; }
    void SetState(bool state) {
        // Each entry must refer to an object, as none is checked.
        for (const Ref<SceneObject>& object : _weatherObjects) object->SetActive(state);
    }

    static void Describe(Type<Weather>& type) { type.Fields<&Weather::_weatherType, &Weather::_weatherObjects>(); }

private:
    Effects::WeatherType _weatherType = Effects::WeatherType::Nothing;
    std::vector<Ref<SceneObject>> _weatherObjects;
};

}  // namespace Corvane::Falvora::Effects
