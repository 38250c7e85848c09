#include "ui/menu/hub/KitListItem.h"

#include "engine/anim/Animator.h"
#include "engine/ui/Control.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace Corvane::Falvora::UI {

static const NameId AnimationId("Selected");

void KitListItem::Describe(Type<KitListItem>& type) {
    using Self = KitListItem;
    type.Fields<&Self::_animator, &Self::_icon, &Self::_background, &Self::_premiumRarity, &Self::_legendaryRarity,
                &Self::_generationRectTransform, &Self::_generationText, &Self::_nameText,
                &Self::_noMissileRectTransform, &Self::_iconEmpty, &Self::_addIcon, &Self::_button>();
}

void KitListItem::Init(ShopViewSettings& viewSettings, HangarController& hangar, UiStateManager& stateManager) {
    _viewSettings = &viewSettings;
    _hangar = &hangar;
    _stateManager = &stateManager;
}

void KitListItem::OnValidate() {
    if (!_animator) _animator = Get<Animator>();
}

void KitListItem::Setup(const std::shared_ptr<Kit>& kit) {
    Base::Setup(kit);
    const Aircraft* aircraft = kit ? kit->Aircraft.get() : nullptr;
    _addIcon->SetActive(!kit);
    _iconEmpty->SetActive(kit && !aircraft);
    _icon->Object().SetActive(aircraft);
    _nameText->Object().SetActive(aircraft);
    _generationRectTransform->Object().SetActive(aircraft);
    _background->Object().SetActive(aircraft && aircraft->Rarity() != Rarity::Standart);
    _noMissileRectTransform->Object().SetActive(aircraft && !aircraft->HasWeapons());
    if (aircraft) ShowAircraft(*aircraft);
}

void KitListItem::ShowAircraft(const Aircraft& aircraft) {
    _icon->SetSprite(_viewSettings->GetShopIcon(aircraft.ResourcesName()));
    _nameText->SetText(aircraft.Name());
    _generationText->SetText(aircraft.UpgradeLevel() > 0 ? std::to_string(aircraft.UpgradeLevel()) : "-");
    _background->SetSprite(aircraft.Rarity() == Rarity::Premium ? _premiumRarity : _legendaryRarity);
    _button->OnClick.Subscribe(this, &KitListItem::OpenHangar);
}

void KitListItem::OpenHangar() {
    if (_stateManager->CurrentState() != UiPanel::SelectSlot) _stateManager->ChangeState(UiPanel::AircraftHangar);
}

void KitListItem::OnFrame() {
    _animator->SetBool(AnimationId, IsSelected());
}

}  // namespace Corvane::Falvora::UI
