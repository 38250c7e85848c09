#include "ui/battle/controls/WeaponSelectorSlot.h"

#include "engine/ui/Control.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/framework/ShopViewSettings.h"
#include "units/Unit.h"

namespace Corvane::Falvora::UI {

void WeaponSelectorSlot::Describe(Type<WeaponSelectorSlot>& type) {
    using Self = WeaponSelectorSlot;
    type.Fields<&Self::_selectionImage, &Self::_weaponIcon, &Self::WeaponCount, &Self::_tutorialBlinker,
                &Self::_selectButton>();
    type.Operations<&Self::OnClicked>();
}

void WeaponSelectorSlot::Setup(const std::string& slotId, const std::shared_ptr<Weapon>& weapon,
                               const ShopViewSettings& settings, const Unit* unit) {
    _slotId = slotId;
    Object().SetActive(!slotId.empty());
    if (!weapon) {
        SetSelection(false);
        SetIcon(nullptr);
        WeaponCount->SetText("");
        return;
    }
    const auto* status = unit ? unit->Data()->Status().WeaponStatus.Find(weapon) : nullptr;
    SetWeaponCount(status ? (*status)->TotalAmmo() : weapon->AmmoCount());
    SetIcon(settings.GetShopIcon(weapon->ResourcesName()));
    SetTutorialBlinkerActive(false);
}

void WeaponSelectorSlot::SetSelection(bool isSelected) {
    _selectionImage->SetEnabled(isSelected);
}

void WeaponSelectorSlot::SetWeaponCount(int count) {
    WeaponCount->SetText(std::to_string(count));
}

void WeaponSelectorSlot::SetIcon(SpriteRef icon) {
    _weaponIcon->Object().SetActive(icon != nullptr);
    _weaponIcon->SetSprite(std::move(icon));
}

void WeaponSelectorSlot::SetButtonInteractable(bool isInteractable) {
    _selectButton->SetInteractable(isInteractable);
}

void WeaponSelectorSlot::OnClicked() {
    if (!_slotId.empty()) SlotSelected(_slotId);
}

}  // namespace Corvane::Falvora::UI
