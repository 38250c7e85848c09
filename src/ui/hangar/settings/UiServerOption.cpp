#include "ui/hangar/settings/UiServerOption.h"

#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"

namespace Corvane::Falvora::UI {

void UiServerOption::Describe(Type<UiServerOption>& type) {
    type.Fields<&UiServerOption::_name, &UiServerOption::_toggle>();
}

void UiServerOption::Setup(const Gateway& gateway, bool isOn) {
    _gateway = gateway;
    Object().SetName(gateway.Code);
    _name->SetTerm(gateway.Code);
    _toggle->SetOnSilently(isOn);
}

}  // namespace Corvane::Falvora::UI
