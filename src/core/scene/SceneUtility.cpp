#include "core/scene/SceneUtility.h"

#include <algorithm>
#include <filesystem>
#include <limits>

#include "engine/graphics/Camera.h"
#include "engine/scene/Time.h"
#include "engine/scene/World.h"
#include "engine/ui/Rect.h"

namespace Corvane::Falvora::Utilities::Utility {

void InterceptDestroy(SceneObject* object) {
    if (object) object->Destroy();
}

void SetTagRecurse(SceneObject& transform, const std::string& tag) {
    transform.SetTag(tag);
    for (auto& child : transform.Children()) SetTagRecurse(*child, tag);
}

void SetLayerRecursively(SceneObject* object, int newLayer, std::span<const int> ignoreLayers) {
    if (!object) return;
    bool isIgnored = std::find(ignoreLayers.begin(), ignoreLayers.end(), object->Layer()) != ignoreLayers.end();
    if (!isIgnored) object->SetLayer(newLayer);
    for (auto& child : object->Children()) SetLayerRecursively(child.get(), newLayer, ignoreLayers);
}

bool ObjectInVew(const SceneObject& transform) {
    Camera* camera = Camera::Main();
    if (!camera) return false;
    Vector3 view = camera->WorldToViewport(transform.Position());
    return view.x > 0 && view.x < 1 && view.y > 0 && view.y < 1 && view.z > 0;
}

Vector3 WorldToCanvasPosition(const Rect& canvas, const Camera& camera, const Vector3& position) {
    Vector3 view = camera.WorldToViewport(position);
    return Vector3((Vector2(view) - canvas.Pivot()) * canvas.Size(), view.z);
}

void SetFillerValue(Rect& filler, float value) {
    const Rect* parent = filler.ParentRect();
    if (!parent) throw InvalidOperationError(filler.Object().Name() + " has no parent that it could fill");
    filler.SetOffsets(filler.OffsetMin(), {-(1 - value) * parent->Width(), filler.OffsetMax().y});
}

bool TimescaleNotZero() {
    return Time::Scale() > std::numeric_limits<float>::denorm_min();
}

float UnpausedDelta() {
    constexpr float LongestLook = 0.5f;
    return TimescaleNotZero() ? std::min(Time::UnscaledDelta(), LongestLook) : 0;
}

std::string FixDirSeparator(std::string path) {
    std::ranges::replace_if(
        path, [](char c) { return c == '/' || c == '\\'; }, std::filesystem::path::preferred_separator);
    return path;
}

static std::filesystem::path ProjectFolder() {
    return (std::filesystem::absolute(World::Current().GetAssets().Folder()) / "..").lexically_normal();
}

std::string ProjectToAbsolutePath(const std::string& assetsPath) {
    return (ProjectFolder() / FixDirSeparator(assetsPath)).string();
}

std::string AbsoluteToProjectPath(const std::string& absolutePath) {
    return std::filesystem::path(FixDirSeparator(absolutePath)).lexically_proximate(ProjectFolder()).string();
}

}  // namespace Corvane::Falvora::Utilities::Utility
