#pragma once

#include <vector>

#include "core/Namespaces.h"
#include "engine/graphics/Particles.h"

namespace Corvane::Falvora::Effects {

/// The flame of one jet nozzle: it grows with the engine's power, and the afterburner colours it.
class AircraftEngine : public Component {
public:
    /// Both 0 to 1. The flame follows by itself.
    void SetPower(float power, float forsage);

    void OnStart() override;
    void OnFrame() override;
    static void Describe(Type<AircraftEngine>& type);

private:
    std::vector<Ref<ParticleSystem>> mEngineParticles;
    Ref<ParticleSystem> mDistortion;  // hot air
    Ref<ParticleSystem> mForsageFlare;
    float mEnginePowerScale = 0.1f, mForsagePowerScale = 1;
    float mStartOpacity = 10;
    Color mForsageColor;

    Range mDefaultFlareSize;  // as authored
    float mEnginePowerTarget = 0, mForsagePowerTarget = 0;
    float mEnginePower = 0, mForsagePower = 0;
    float mEnginePowerRef = 0;
    std::vector<Color> mEngineColors;  // beside `mEngineParticles`, as authored
    bool mEmission = true;
};

}  // namespace Corvane::Falvora::Effects
