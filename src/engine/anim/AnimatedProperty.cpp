#include "engine/anim/AnimatedProperty.h"

#include "engine/scene/SceneObject.h"

namespace Kite {

Vector4 ReadAnimated(const SceneObject& object, Animated property) {
    switch (property) {
        case Animated::Position:
            return Vector4(object.LocalPosition(), 0);
        case Animated::Rotation: {
            Quaternion rotation = object.LocalRotation();
            return {rotation.x, rotation.y, rotation.z, rotation.w};
        }
        case Animated::Scale:
            return Vector4(object.LocalScale(), 0);
        default:
            return Vector4(1);
    }
}

void WriteAnimated(SceneObject& object, Animated property, const Vector4& value) {
    switch (property) {
        case Animated::Position:
            return object.SetLocalPosition(Vector3(value));
        case Animated::Rotation:
            return object.SetLocalRotation(Quaternion(value.w, value.x, value.y, value.z));
        case Animated::Scale:
            return object.SetLocalScale(Vector3(value));
        default:
            return;
    }
}

}  // namespace Kite
