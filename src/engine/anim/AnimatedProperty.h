#pragma once

#include "engine/anim/Animation.h"

namespace Kite {

class SceneObject;

/// What an animator can read and write on an object. Position, rotation and
/// scale are the object's local ones, rotation as a quaternion's (x, y, z, w).
Vector4 ReadAnimated(const SceneObject& object, Animated property);
void WriteAnimated(SceneObject& object, Animated property, const Vector4& value);

}  // namespace Kite
