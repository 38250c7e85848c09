#pragma once

#include "engine/graphics/Graphics.h"
#include "engine/graphics/Particles.h"

namespace Kite {

/// Particles at its object. Everything in ParticleSettings may be written in files
/// and changed while it runs. It starts by itself whenever it becomes active,
/// unless `playsOnEnable` is off; what still flies is gone when it is deactivated.
class ParticleSystem : public VisibleComponent, public ParticleSettings {
public:
    using Base = VisibleComponent;

    bool playsOnEnable = true;

    /// Together with the systems below it, unless told otherwise.
    void Play(bool withChildren = true);
    /// No new particles; those that fly live on to their end.
    void Stop(bool withChildren = true);
    void Clear(bool withChildren = true);

    void SetEmission(bool isOn) { _particles.SetEmitting(isOn); }
    bool HasEmission() const { return _particles.IsEmitting(); }
    /// So many at once, playing or not.
    void Emit(int count);

    bool IsPlaying() const { return _particles.IsPlaying(); }
    bool IsAlive() const { return _particles.IsAlive(); }
    int ParticleCount() const { return _particles.Count(); }

    /// What one number says of a range: its upper end. Set, the range keeps its proportions.
    float StartSize() const { return size.most; }
    void SetStartSize(float largest) { size = size.Scaled(largest); }
    float StartLifetime() const { return lifetime.most; }
    void SetStartLifetime(float longest) { lifetime = lifetime.Scaled(longest); }
    void SetStartSpeed(float fastest) { speed = speed.Scaled(fastest); }

    void OnAttach() override;
    void OnEnable() override;
    void OnDisable() override;
    void Advance(float seconds) override;
    void Show(Frame& frame) override;
    static void Describe(Type<ParticleSystem>& type);

private:
    Particles _particles;
};

}  // namespace Kite
