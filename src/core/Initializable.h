#pragma once

#include "core/Namespaces.h"

namespace Corvane::Falvora {

/// A service that must be ready before play. `Initialize` may finish at once or frames later; a start that fails
/// leaves `Initialized` false and is reported in the service's own way.
class Initializable {
public:
    virtual ~Initializable() = default;
    virtual void Initialize() = 0;
    bool Initialized() const { return _initialized; }
    Event<> OnInitialized;

protected:
    void SetInitialized() {
        _initialized = true;
        OnInitialized();
    }

    bool _initialized = false;
};

}  // namespace Corvane::Falvora
