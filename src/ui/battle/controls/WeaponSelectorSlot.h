#pragma once

#include "core/Namespaces.h"
#include "engine/scene/Event.h"
#include "engine/ui/Sprite.h"

namespace Corvane::Falvora {
inline namespace Model {
class Weapon;
}  // namespace Model
inline namespace Units {
class Unit;
}  // namespace Units
inline namespace UI {
class ShopViewSettings;
}  // namespace UI
}  // namespace Corvane::Falvora

namespace Corvane::Falvora::UI {

/// One of the weapons among which the pilot chooses.
class WeaponSelectorSlot : public Component {
public:
    static void Describe(Type<WeaponSelectorSlot>& type);

    /// Without a weapon it is empty; without a slot id it is hidden.
    void Setup(const std::string& slotId, const std::shared_ptr<Weapon>& weapon, const ShopViewSettings& settings,
               const Unit* unit);
    const std::string& SlotId() const { return _slotId; }

    void SetSelection(bool isSelected);
    void SetWeaponCount(int count);
    void SetIcon(SpriteRef icon);
    void SetTutorialBlinkerActive(bool isActive) { _tutorialBlinker->SetActive(isActive); }
    void SetButtonInteractable(bool isInteractable);

    void OnClicked();
    Event<const std::string&> SlotSelected;

    Ref<Text> WeaponCount;

private:
    Ref<Image> _selectionImage, _weaponIcon;
    Ref<SceneObject> _tutorialBlinker;
    Ref<Button> _selectButton;
    std::string _slotId;
};

}  // namespace Corvane::Falvora::UI
