#include "ui/battle/controls/ConsumableButton.h"

#include "engine/anim/Animator.h"
#include "engine/keeping/Localization.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/battle/awareness/UiCustomElement.h"
#include "units/consumables/ConsumablesController.h"

namespace Corvane::Falvora::UI {

void ConsumableButton::Describe(Type<ConsumableButton>& type) {
    using Self = ConsumableButton;
    type.Fields<&Self::_animator, &Self::_consumableType, &Self::_countText, &Self::_reloadImage,
                &Self::_customElement>();
}

const Consumable* ConsumableButton::FindConsumable() const {
    const Unit* player = _unitsHolder->Player();
    ConsumablesController* consumables = player ? player->Parts().ConsumablesController.Get() : nullptr;
    return consumables ? consumables->GetConsumable(_consumableType) : nullptr;
}

void ConsumableButton::OnCreate() {
    Base::OnCreate();
    _reloadingLetter = Translate("Hud/Reloading");
}

void ConsumableButton::OnFrame() {
    static const NameId Reload{"Reload"};
    const Consumable* consumable = FindConsumable();
    const int count = consumable ? consumable->Count() : 0;
    const float progress = consumable ? consumable->ReloadProcent() : 0;
    const bool isReloading = consumable && progress < 1;

    _countText->SetText(!consumable ? "" : count < 1 ? "0" : isReloading ? _reloadingLetter : std::to_string(count));
    const UiCustomElementColorPreset& preset = _customElement->Preset();
    _countText->SetColor(count < 1 ? preset.DangerColor : preset.MainColor);
    _reloadImage->SetFillAmount(progress);
    _animator->SetBool(Reload, isReloading);
}

}  // namespace Corvane::Falvora::UI
