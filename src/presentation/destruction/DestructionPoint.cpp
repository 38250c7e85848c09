#include "presentation/destruction/DestructionPoint.h"

#include "engine/graphics/ParticleSystem.h"
#include "engine/scene/Template.h"

namespace Corvane::Falvora::Effects {

void DestructionPoint::Describe(Type<DestructionPoint>& type) {
    type.Fields<&DestructionPoint::_fireParticlesReference>();
}

void DestructionPoint::Setup(DestructionPointTypes type) {
    if (!_fireParticlesReference || _currentFire) return;
    _currentFire = &GetWorld().Instantiate(*_fireParticlesReference, {.parent = &Object(), .local = Pose()});
    _currentFire->SetLocalScale(Vector3(1));
    for (ParticleSystem* particles : _currentFire->GetAllBelow<ParticleSystem>(true)) _particles.push_back(particles);
    if (type == DestructionPointTypes::Chunk) ApplyChunkSettings();
}

void DestructionPoint::ApplyChunkSettings() {
    constexpr float Size = 20, Lifetime = 2;
    for (const Ref<ParticleSystem>& particles : _particles) {
        particles->isInWorldSpace = true;
        particles->SetStartSize(Size);
        particles->SetStartLifetime(Lifetime);
    }
}

void DestructionPoint::SetActive(bool burns) {
    for (const Ref<ParticleSystem>& particles : _particles)
        if (particles->IsPlaying() != burns) burns ? particles->Play(false) : particles->Stop(false);
}

}  // namespace Corvane::Falvora::Effects
