#pragma once

#include <memory>

#include "presentation/destruction/ExplosionsPool.h"

namespace Corvane::Falvora::Effects {

/// Ends a piece of debris a while after it was thrown off.
class ChunkController : public Component {
public:
    static constexpr float LIFETIME = 15;  // seconds

    /// Shown wherever the piece strikes something; may be none.
    std::shared_ptr<Template> Explosion;

    void Init(ExplosionsPool& explosions) { _explosions = &explosions; }
    void OnStart() override;
    void OnContact(const Contact& contact) override;
    static void Describe(Type<ChunkController>& type);

private:
    Routine Live();

    ExplosionsPool* _explosions = nullptr;
};

}  // namespace Corvane::Falvora::Effects
