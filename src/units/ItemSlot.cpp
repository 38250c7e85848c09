/*
 * Names a slot's five private fields to its type description, leaving the accessors out.
 */
#include "units/ItemSlot.h"

namespace Corvane::Falvora::Units {

void ItemSlot::Describe(Type<ItemSlot>& type) {
    type.Fields<&ItemSlot::_mountPoints, &ItemSlot::_animationName, &ItemSlot::_cameraShowing, &ItemSlot::_cameraVector,
                &ItemSlot::_slotId>();
}

}  // namespace Corvane::Falvora::Units
