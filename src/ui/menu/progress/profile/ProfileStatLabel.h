#pragma once

#include "core/Namespaces.h"
#include "engine/scene/Component.h"
#include "engine/ui/Text.h"

namespace Corvane::Falvora::UI {

/// One figure of the player's statistics, with its name.
class ProfileStatLabel : public Component {
public:
    static void Describe(Type<ProfileStatLabel>& type) {
        type.Fields<&ProfileStatLabel::_nameText, &ProfileStatLabel::_valueText>();
    }

    void SetupLabel(const std::string& statName, const std::string& value) {
        _nameText->SetText(statName);
        _valueText->SetText(value);
    }
    void SetupLabel(const std::string& statName, int value) { SetupLabel(statName, std::to_string(value)); }

private:
    Ref<Text> _nameText, _valueText;
};

}  // namespace Corvane::Falvora::UI
