#pragma once

#include "engine/ui/Toggle.h"
#include "net/Gateways.h"

namespace Corvane::Falvora::UI {

/// One gateway of the address book, with the toggle that chooses it.
class UiServerOption : public Component {
public:
    static void Describe(Type<UiServerOption>& type);

    void Setup(const Gateway& gateway, bool isOn);
    const Gateway& GetGateway() const { return _gateway; }
    Toggle& GetToggle() const { return *_toggle; }

private:
    Ref<Text> _name;
    Ref<Toggle> _toggle;
    Gateway _gateway;
};

}  // namespace Corvane::Falvora::UI
