#include "engine/scene/Layers.h"

#include <array>

#include "engine/base/Errors.h"

namespace Kite::Layers {

static std::array<std::string, 32>& LayerNames() {
    static std::array<std::string, 32> names{"Default", "", "", "", "Water", "UI"};
    return names;
}

void SetName(int layer, std::string_view name) {
    if (layer < 0 || layer > 31) throw ArgumentOutOfRangeError("layer", std::to_string(layer));
    LayerNames()[std::size_t(layer)] = name;
}

int Find(std::string_view name) {
    if (name.empty()) return -1;
    for (std::size_t i = 0; i < LayerNames().size(); ++i)
        if (LayerNames()[i] == name) return int(i);
    return -1;
}

const std::string& NameOf(int layer) {
    return LayerNames().at(std::size_t(layer));
}

Mask MaskOf(std::initializer_list<std::string_view> names) {
    Mask mask = 0;
    for (std::string_view name : names) {
        int layer = Find(name);
        if (layer >= 0) mask |= MaskOf(layer);
    }
    return mask;
}

}  // namespace Kite::Layers
