#pragma once

#include <memory>
#include <vector>

#include "core/ITutorialTriggers.h"
#include "engine/scene/Context.h"

namespace Corvane::Falvora::Tutorial {

class TutorialInstantiatorProvider;

/// Makes steps with the services of the scene in which they are about to run. Each scene's context has a provider for
/// that; the latest is in force.
class TutorialDependencyResolver {
public:
    /// False if it is registered already.
    bool RegisterInstantiatorProvider(TutorialInstantiatorProvider& provider);
    void UnregisterInstantiatorProvider(TutorialInstantiatorProvider& provider);

    /// Throws if a service isn't there.
    template <class T>
    std::shared_ptr<T> CreateStep() const;

private:
    TutorialInstantiatorProvider& CurrentProvider() const;

    std::vector<TutorialInstantiatorProvider*> _instantiatorProviders;
};

/// Lends a context's services to the tutorial's steps. Resolve it when the context is complete.
class TutorialInstantiatorProvider {
public:
    TutorialInstantiatorProvider(TutorialDependencyResolver& dependencyResolver, Context& context);
    void Dispose();

    template <class T>
    std::shared_ptr<T> CreateStep() const {
        return _context.Create<T>();
    }

private:
    TutorialDependencyResolver& _dependencyResolver;
    Context& _context;
    bool _isRegistered;
};

/// For a battle, it also tells the tutorial that the battle stands.
class BattleTutorialInstantiatorProvider : public TutorialInstantiatorProvider {
public:
    BattleTutorialInstantiatorProvider(TutorialDependencyResolver& dependencyResolver, Context& context,
                                       ITutorialTriggers& tutorialService)
        : TutorialInstantiatorProvider(dependencyResolver, context) {
        tutorialService.HandleTutorialTrigger(TutorialTriggerType::BattleContextReady, "");
    }
};

template <class T>
std::shared_ptr<T> TutorialDependencyResolver::CreateStep() const {
    return CurrentProvider().CreateStep<T>();
}

}  // namespace Corvane::Falvora::Tutorial
