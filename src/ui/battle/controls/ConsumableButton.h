#pragma once

#include "ui/battle/controls/TriggerButton.h"
#include "units/consumables/Consumable.h"

namespace Corvane::Falvora {
inline namespace UI {
class UiCustomElement;
}  // namespace UI
}  // namespace Corvane::Falvora

namespace Corvane::Falvora::UI {

/// Shows how many of a consumable are left, or a letter while the next one gets ready.
class ConsumableButton : public TriggerButton {
public:
    using Base = TriggerButton;
    static void Describe(Type<ConsumableButton>& type);

    void OnCreate() override;
    void OnFrame() override;

protected:
    void OnButtonPressed() override { OnUseConsumable(true); }
    void OnButtonReleased() override { OnUseConsumable(false); }
    virtual void OnUseConsumable(bool) {}

    /// That of the player's aircraft, or none.
    const Consumable* FindConsumable() const;

private:
    Ref<Animator> _animator;
    ConsumableType _consumableType = ConsumableType::Flares;
    Ref<Text> _countText;
    Ref<Image> _reloadImage;
    Ref<UiCustomElement> _customElement;
    std::string _reloadingLetter;
};

}  // namespace Corvane::Falvora::UI
