/*
 * Decides once, at start, whether its object shows, by the entry whose position in the list equals
 * the engine's quality level.
 */
#include "core/scene/Optimizer.h"

#include "engine/graphics/ShaderGlobals.h"

namespace Corvane::Falvora::Utilities {

void Optimizer::Describe(Type<Optimizer>& type) {
    type.Fields<&Optimizer::_quality>();
}

void Optimizer::OnValidate() {
    // OnStart needs an entry per level; a list of another length is replaced whole by one that
    // shows the object at each of them.
    if (_quality.size() == std::size_t(Kite::Quality::Count)) return;
    _quality.clear();
    for (int level = 0; level < Kite::Quality::Count; ++level) _quality.push_back({level, true});
}

void Optimizer::OnStart() {
    Object().SetActive(_quality.at(std::size_t(Kite::Quality::Level())).Value);
}

}  // namespace Corvane::Falvora::Utilities
