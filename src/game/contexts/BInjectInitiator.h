#pragma once

#include <memory>
#include <string>

#include "core/Namespaces.h"
#include "engine/scene/Template.h"

namespace Corvane::Falvora {

/// Base of the components that build a scene's context and interface. The context lives as long as its scene and sees
/// all that the root context offers.
class BInjectInitiator : public SceneInitiator {
public:
    using Base = SceneInitiator;
    static void Describe(Type<BInjectInitiator>& type) { type.Fields<&BInjectInitiator::_interface>(); }

    Context* CurrentContext() const { return GetContext(); }
    void Destroy() { Object().Destroy(); }

protected:
    /// Throws if there is no root context, for which "Initial" must have been the first scene.
    Context& CreateContext(const std::string& name);
    /// The scene's panels are found through its state manager, which stands on the interface's root.
    void CreateInterface();

private:
    std::shared_ptr<Template> _interface;
};

}  // namespace Corvane::Falvora
