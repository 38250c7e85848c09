#pragma once

namespace Corvane::Falvora {

/// A plain service that does something in every frame; see Updater.
class IUpdatable {
public:
    virtual ~IUpdatable() = default;
    virtual void Update(float deltaTime) = 0;
};

}  // namespace Corvane::Falvora
