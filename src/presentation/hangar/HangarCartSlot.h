#pragma once

#include <memory>
#include <string>

#include "presentation/dolls/DollsManager.h"

namespace Corvane::Falvora::Effects {

class HangarCart;

/// The place in the hangar where the weapon of one of the aircraft's slots stands on its cart.
class HangarCartSlot : public Component {
public:
    static void Describe(Type<HangarCartSlot>& type) { type.Fields<&HangarCartSlot::_slotId>(); }
    void Init(DollsManager& dollsManager) { _dollsManager = &dollsManager; }

    const std::string& SlotId() const { return _slotId; }
    /// What it was last asked to show; may be none.
    const std::shared_ptr<Weapon>& CurrentWeapon() const { return _weapon; }
    /// Where the weapon hangs, for the camera to look at. Without a cart, the place itself.
    SceneObject* WeaponTransform() const;

    /// A copy of `cart` comes if there is none yet. Without a weapon it stands empty.
    void CreateWeapon(const Template& cart, std::shared_ptr<Weapon> weapon);
    /// Takes the cart away.
    void Clear();
    void SetHidden(bool hidden);

private:
    void OnWeaponLoaded(const Template& model);

    std::string _slotId;
    Ref<HangarCart> _cart;
    std::shared_ptr<Weapon> _weapon;
    DollsManager* _dollsManager = nullptr;
    bool _isHidden = true;
};

}  // namespace Corvane::Falvora::Effects
