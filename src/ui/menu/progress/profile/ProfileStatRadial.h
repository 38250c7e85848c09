#pragma once

#include "core/Namespaces.h"
#include "engine/scene/Component.h"

namespace Corvane::Falvora::UI {

/// Two figures against each other: their ratio, in a ring that shows the share of the first.
class ProfileStatRadial : public Component {
public:
    static void Describe(Type<ProfileStatRadial>& type);

    void Setup(const std::string& label, float parameter1, float parameter2);

private:
    Ref<Text> _nameText, _valueText, _firstParameter, _secondParameter;
    Ref<CircleGraphic> _radial;
};

}  // namespace Corvane::Falvora::UI
