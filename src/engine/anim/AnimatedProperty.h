#pragma once

#include "engine/anim/Animation.h"

namespace Kite {

class SceneObject;

/// What an animator can read and write on an object. Position and scale are the
/// local ones, a rectangle's position is that from its anchors; a rotation is a
/// quaternion's (x, y, z, w). Alpha is that of the group, else of the graphic.
/// What an object doesn't have reads as 1 and takes nothing.
Vector4 ReadAnimated(const SceneObject& object, Animated property);
void WriteAnimated(SceneObject& object, Animated property, const Vector4& value);

}  // namespace Kite
