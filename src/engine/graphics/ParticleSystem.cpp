#include "engine/graphics/ParticleSystem.h"

namespace Kite {

static void ForSystemsBelow(ParticleSystem& system, bool withChildren, void (ParticleSystem::*call)(bool)) {
    if (!withChildren) return;
    for (ParticleSystem* child : system.Object().GetAllBelow<ParticleSystem>()) {
        if (child != &system) (child->*call)(false);
    }
}

void ParticleSystem::Play(bool withChildren) {
    _particles.Play();
    ForSystemsBelow(*this, withChildren, &ParticleSystem::Play);
}

void ParticleSystem::Stop(bool withChildren) {
    _particles.Stop();
    ForSystemsBelow(*this, withChildren, &ParticleSystem::Stop);
}

void ParticleSystem::Clear(bool withChildren) {
    _particles.Clear();
    ForSystemsBelow(*this, withChildren, &ParticleSystem::Clear);
}

void ParticleSystem::Emit(int count) {
    _particles.Emit(count, *this, Object().ToWorld());
}

/// No two systems look alike, and none of them draws from the game's random numbers.
void ParticleSystem::OnAttach() {
    static std::uint32_t made = 0;
    _particles = Particles(++made);
}

void ParticleSystem::OnEnable() {
    VisibleComponent::OnEnable();
    if (playsOnEnable) _particles.Play();
}

void ParticleSystem::OnDisable() {
    VisibleComponent::OnDisable();
    _particles.Stop();
    _particles.Clear();
}

void ParticleSystem::Advance(float seconds) {
    // What is emitted by hand takes the emitter's movement along, too, so that must be known beforehand.
    if (_particles.IsAlive() || inheritsMovement != 0) _particles.Step(seconds, *this, Object().ToWorld());
}

void ParticleSystem::Show(Frame& frame) {
    if (!_particles.Count()) return;
    if (isRibbon)
        return _particles.ShowAsRibbon(frame.ribbons, frame.ribbonPoints, *this, Object().ToWorld(), Object().Layer());
    _particles.Show(frame.sprites, *this, Object().ToWorld(), Object().Layer());
}

void ParticleSystem::Describe(Type<ParticleSystem>& type) {
    using P = ParticleSystem;
    type.Fields<&P::playsOnEnable, &P::duration, &P::isLooping, &P::rate, &P::rateByDistance, &P::burst, &P::maximum>();
    type.Fields<&P::emitter, &P::radius, &P::spread, &P::box, &P::isInWorldSpace>();
    type.Fields<&P::lifetime, &P::speed, &P::size, &P::sizeByAxis, &P::angle, &P::spin, &P::startColor, &P::startColor2,
                &P::inheritsMovement>();
    type.Fields<&P::gravity, &P::drag, &P::wind, &P::sizeOverLife, &P::colorOverLife>();
    type.Fields<&P::look, &P::facing, &P::stretch, &P::isAdditive, &P::isRibbon>();
}

}  // namespace Kite
