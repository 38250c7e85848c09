#include "ui/menu/progress/profile/ProfileStatRadial.h"

#include "data/DisplayTexts.h"
#include "engine/base/Text.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace Corvane::Falvora::UI {

void ProfileStatRadial::Describe(Type<ProfileStatRadial>& type) {
    using Self = ProfileStatRadial;
    type.Fields<&Self::_nameText, &Self::_valueText, &Self::_firstParameter, &Self::_secondParameter, &Self::_radial>();
}

void ProfileStatRadial::Setup(const std::string& label, float parameter1, float parameter2) {
    float sum = parameter1 + parameter2;
    _nameText->SetText(label);
    _valueText->SetText(Utility::FormatDecimal(parameter2 == 0 ? parameter1 : parameter1 / parameter2, "F1"));
    _firstParameter->SetText(FormatText("{0}", parameter1));
    _secondParameter->SetText(FormatText("{0}", parameter2));
    _radial->SetFillAmount(sum == 0 ? 1 : parameter1 / sum);
}

}  // namespace Corvane::Falvora::UI
