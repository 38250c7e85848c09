#pragma once

#include <memory>
#include <vector>

#include "core/Namespaces.h"

namespace Corvane::Falvora::Effects {

enum class DestructionPointTypes { Aircraft = 0, Chunk = 1 };

/// A place on a model, or on a piece of its debris, that can burn.
class DestructionPoint : public Component {
public:
    /// Without one the point shows nothing.
    const std::shared_ptr<Template>& FireParticlesReference() const { return _fireParticlesReference; }

    /// Makes its fire, unless it has one. That of a chunk is made larger and stays behind in the air.
    void Setup(DestructionPointTypes type);
    void SetActive(bool burns);

    static void Describe(Type<DestructionPoint>& type);

private:
    void ApplyChunkSettings();

    std::shared_ptr<Template> _fireParticlesReference;
    Ref<SceneObject> _currentFire;
    std::vector<Ref<ParticleSystem>> _particles;
};

}  // namespace Corvane::Falvora::Effects
