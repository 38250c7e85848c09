/*
 * Puts a weapon on a cart in two steps: CreateWeapon provides the cart at once and asks for the
 * model, and OnWeaponLoaded mounts the model when it comes. Both rely on _weapon, which tells
 * whether an answer is still wanted. One cart is reused for weapon after weapon until Clear
 * destroys it. Init has to come before the first weapon, since the loading goes through
 * _dollsManager.
 */
#include "presentation/hangar/HangarCartSlot.h"

#include "battle/weapons/WeaponEquipBase.h"
#include "engine/scene/World.h"
#include "presentation/hangar/HangarCart.h"

namespace Corvane::Falvora::Effects {

SceneObject* HangarCartSlot::WeaponTransform() const {
    return _cart ? _cart->GetAttachPoint() : &Object();
}

void HangarCartSlot::CreateWeapon(const Template& cart, std::shared_ptr<Weapon> weapon) {
    if (!_cart) _cart = &GetWorld().Instantiate<HangarCart>(cart, {.parent = &Object(), .local = Pose()});
    _weapon = weapon;
    if (!weapon) return _cart->LoadItem(nullptr, 0, false);
    _dollsManager->LoadDoll(*weapon, {this, [this, weapon](const DollsManager::Doll& model) {
                                          // Another weapon may have been asked for, or Clear may
                                          // have emptied the place, while this model was loading.
                                          // Its weapon then differs from _weapon and the model is
                                          // dropped.
                                          if (model && weapon == _weapon) OnWeaponLoaded(*model);
                                      }});
}

void HangarCartSlot::OnWeaponLoaded(const Template& model) {
    const auto* pylon = model.Root().GetBelow<WeaponPylon>(true);
    _cart->LoadItem(&model.Root(), pylon ? pylon->ForceptsWidth() : 0, pylon && pylon->ShowForcepts());
    _cart->SetHidden(_isHidden);
    // The pylon found above belongs to the template, so it is looked up again in the copy that
    // hangs on the cart.
    if (pylon) _cart->Item()->GetBelow<WeaponPylon>(true)->ShowPylon(true);
}

void HangarCartSlot::Clear() {
    if (_cart) _cart->Object().Destroy();
    _cart = nullptr;
    _weapon = nullptr;
}

void HangarCartSlot::SetHidden(bool hidden) {
    _isHidden = hidden;
    if (_cart) _cart->SetHidden(hidden);
}

}  // namespace Corvane::Falvora::Effects
