#include "tutorial/TutorialDependencyResolver.h"

#include <algorithm>

namespace Corvane::Falvora::Tutorial {

bool TutorialDependencyResolver::RegisterInstantiatorProvider(TutorialInstantiatorProvider& provider) {
    if (std::ranges::count(_instantiatorProviders, &provider)) return false;
    _instantiatorProviders.push_back(&provider);
    return true;
}

void TutorialDependencyResolver::UnregisterInstantiatorProvider(TutorialInstantiatorProvider& provider) {
    std::erase(_instantiatorProviders, &provider);
}

TutorialInstantiatorProvider& TutorialDependencyResolver::CurrentProvider() const {
    if (_instantiatorProviders.empty()) throw IndexOutOfRangeError("There are no instantiators registered!");
    return *_instantiatorProviders.back();
}

TutorialInstantiatorProvider::TutorialInstantiatorProvider(TutorialDependencyResolver& dependencyResolver,
                                                           Context& context)
    : _dependencyResolver(dependencyResolver),
      _context(context),
      _isRegistered(dependencyResolver.RegisterInstantiatorProvider(*this)) {}

void TutorialInstantiatorProvider::Dispose() {
    if (_isRegistered) _dependencyResolver.UnregisterInstantiatorProvider(*this);
    _isRegistered = false;
}

}  // namespace Corvane::Falvora::Tutorial
