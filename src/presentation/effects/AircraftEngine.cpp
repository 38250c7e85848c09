#include "presentation/effects/AircraftEngine.h"

#include "core/scene/GameLayers.h"
#include "engine/graphics/ParticleSystem.h"

namespace Corvane::Falvora::Effects {

void AircraftEngine::Describe(Type<AircraftEngine>& type) {
    using Self = AircraftEngine;
    type.Fields<&Self::mEngineParticles, &Self::mDistortion, &Self::mForsageFlare, &Self::mEnginePowerScale,
                &Self::mForsagePowerScale, &Self::mStartOpacity, &Self::mForsageColor>();
}

void AircraftEngine::SetPower(float power, float forsage) {
    mEnginePowerTarget = power;
    mForsagePowerTarget = forsage;
}

void AircraftEngine::OnStart() {
    for (const Ref<ParticleSystem>& flame : mEngineParticles) mEngineColors.push_back(flame->startColor);
    if (mForsageFlare) mDefaultFlareSize = mForsageFlare->size;
    if (mDistortion) mDistortion->Object().SetLayer(GameLayers::Distortion);
}

void AircraftEngine::OnFrame() {
    mEnginePower = SmoothDamp(mEnginePower, mEnginePowerTarget, mEnginePowerRef, 1, Time::Delta());
    mForsagePower = mForsagePowerTarget;

    const float alpha = mEnginePower * mEnginePowerScale / mStartOpacity + mForsagePower * mForsagePowerScale;
    for (std::size_t i = 0; i < mEngineParticles.size(); i++) {
        Color color = mEngineColors[i];
        color.a = alpha;
        mEngineParticles[i]->startColor = Lerp(color, mForsageColor, mForsagePower);
    }

    const bool emits = mEnginePower > 0.1f || mForsagePower > 0;
    if (emits != mEmission) {
        mEmission = emits;
        for (const Ref<ParticleSystem>& flame : mEngineParticles) flame->SetEmission(emits);
    }
    if (mDistortion) mDistortion->SetEmission(emits);
    if (!mForsageFlare) return;
    mForsageFlare->size = mDefaultFlareSize.Scaled(mDefaultFlareSize.most * mEnginePower * mForsagePower);
}

}  // namespace Corvane::Falvora::Effects
