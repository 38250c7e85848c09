#pragma once

#include "core/Namespaces.h"

namespace Corvane::Aldrix {

class FlightInput;
struct FlightParameters;

/// Brakes an aircraft with a flap that comes out slowly, the slower the harder the air presses on it.
class Airbrake {
public:
    /// In every physics step, before the force.
    void Update(FlightParameters& parameters, const FlightInput& input);
    /// In the world, against the motion.
    Vector3 GetGlobalForce(const FlightParameters& parameters);

    static void Describe(Type<Airbrake>& type);

private:
    float _coefficient = 1;
    float _surface = 5;                    // m²
    float _maximumExtractionSpeed = 0.3f;  // of the whole way, in a second
    float _maximumLoad = 100000;           // N that hold it where it is
    float _currentValue = 0;
    float _currentForceModulo = 0;
};

}  // namespace Corvane::Aldrix
