#pragma once

#include "core/Namespaces.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace Corvane::Falvora {

/// A bar that grows from its middle to either side, for a value from -1 to 1.
class AxisDetector : public Component {
public:
    enum class Orientation { Horizontal, Vertical };
    static void Describe(Type<AxisDetector>& type);

    void SetValue(float val);

private:
    Ref<Image> _filler;
    Ref<Text> _label;  // may be missing
    Orientation _orientation = Orientation::Horizontal;
};

}  // namespace Corvane::Falvora
