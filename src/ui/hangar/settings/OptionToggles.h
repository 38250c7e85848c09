#pragma once

#include <vector>
#include "core/Namespaces.h"
#include "engine/ui/Toggle.h"

namespace Corvane::Falvora::UI {

/// The choices of one setting: each toggle stands for its place in the list.
using OptionToggles = std::vector<Ref<Toggle>>;

/// Tells nobody. A value that has no toggle leaves them all off.
inline void ShowOption(const OptionToggles& toggles, int value) {
    for (int i = 0; i < std::ssize(toggles); ++i) toggles[i]->SetOnSilently(i == value);
}

}  // namespace Corvane::Falvora::UI
