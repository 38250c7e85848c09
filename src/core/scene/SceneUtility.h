#pragma once

#include <span>
#include <string>

#include "core/Namespaces.h"
#include "core/extensions/DateTimeExtensions.h"
#include "engine/scene/Layers.h"

namespace Corvane::Falvora::Utilities::Utility {

/// The way in which the game destroys its objects; nothing happens if there is none.
void InterceptDestroy(SceneObject* object);

void SetTagRecurse(SceneObject& transform, const std::string& tag);
/// On the object and all below. Those that stand on an ignored layer keep it.
void SetLayerRecursively(SceneObject* object, int newLayer, std::span<const int> ignoreLayers = {});
inline bool Contains(Layers::Mask mask, int layer) {
    return Layers::Contains(mask, layer);
}

/// The main camera has it in its picture.
bool ObjectInVew(const SceneObject& transform);
/// Where a point of the world lies on the canvas, counted from its pivot; z is the depth, negative behind the camera.
Vector3 WorldToCanvasPosition(const Rect& canvas, const Camera& camera, const Vector3& position);
/// Moves the right edge so that this share of the parent's width is covered.
void SetFillerValue(Rect& filler, float value);

/// The game isn't stopped.
bool TimescaleNotZero();
/// Real seconds that the player has had in this frame to look and read: none while the game is stopped, and none of a
/// call that he has taken.
float UnpausedDelta();

/// Slashes of both kinds become the system's own.
std::string FixDirSeparator(std::string path);
/// Between a full path and one that begins with the folder of the assets.
std::string ProjectToAbsolutePath(const std::string& assetsPath);
std::string AbsoluteToProjectPath(const std::string& absolutePath);

using DateTimeExtensions::ToDateTime;

}  // namespace Corvane::Falvora::Utilities::Utility
