#pragma once

#include <string>
#include <vector>

#include "core/Namespaces.h"

namespace Corvane::Falvora::Units {

/// A place for a weapon on a visual model. The item names it by the slot id.
class ItemSlot {
public:
    ItemSlot() = default;
    ItemSlot(std::vector<Ref<SceneObject>> mountPoints, std::string animationName, bool cameraShowing,
             Vector3 cameraVector, std::string slotId)
        : _mountPoints(std::move(mountPoints)),
          _animationName(std::move(animationName)),
          _cameraShowing(cameraShowing),
          _cameraVector(cameraVector),
          _slotId(std::move(slotId)) {}

    const std::string& SlotId() const { return _slotId; }
    /// Each carries a copy of the weapon's model.
    const std::vector<Ref<SceneObject>>& MountPoints() const { return _mountPoints; }
    /// Switch of the model's animator that is on while the weapon is selected; may be empty.
    const std::string& AnimationName() const { return _animationName; }
    /// The camera moves to show the slot.
    bool CamerShowing() const { return _cameraShowing; }
    const Vector3& CameraVector() const { return _cameraVector; }

    static void Describe(Type<ItemSlot>& type);

private:
    std::vector<Ref<SceneObject>> _mountPoints;
    std::string _animationName;
    bool _cameraShowing = false;
    Vector3 _cameraVector{0};
    std::string _slotId;
};

}  // namespace Corvane::Falvora::Units
