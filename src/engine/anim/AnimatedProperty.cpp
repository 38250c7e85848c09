/*
 * Carries an object's animated properties to and from one Vector4, whatever component holds them.
 * ReadAnimated and WriteAnimated handle scale and rotation themselves and pass the rest to
 * ReadLook and WriteLook, which first see which components the object has. Both directions pick
 * the component in the same order, so what was read goes back to where it came from.
 */
#include "engine/anim/AnimatedProperty.h"

#include "engine/scene/SceneObject.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"

namespace Kite {

static Vector4 ReadLook(const SceneObject& object, Animated property) {
    auto* rect = object.Get<Rect>();
    auto* graphic = object.Get<Graphic>();
    switch (property) {
        case Animated::Position:
            return rect ? Vector4(rect->AnchoredPosition(), 0, 0) : Vector4(object.LocalPosition(), 0);
        case Animated::Size:
            return rect ? Vector4(rect->SizeDelta(), 0, 0) : Vector4(1);
        case Animated::Alpha:
            // The group goes before the graphic, here as in WriteLook; otherwise the alpha of one
            // would be written back to the other.
            if (auto* group = object.Get<CanvasGroup>()) return Vector4(group->Alpha());
            return Vector4(graphic ? graphic->Alpha() : 1);
        case Animated::Color: {
            Color color = graphic ? graphic->GetColor() : Color();
            return {color.r, color.g, color.b, color.a};
        }
        // Only Fill gets here, since ReadAnimated deals with Scale and Rotation before it calls
        // this.
        default: {
            auto* image = object.Get<Image>();
            return Vector4(image ? image->FillAmount() : 1);
        }
    }
}

static void WriteLook(SceneObject& object, Animated property, const Vector4& value) {
    auto* rect = object.Get<Rect>();
    auto* graphic = object.Get<Graphic>();
    switch (property) {
        case Animated::Position:
            return rect ? rect->SetAnchoredPosition(Vector2(value)) : object.SetLocalPosition(Vector3(value));
        case Animated::Size:
            if (rect) rect->SetSizeDelta(Vector2(value));
            return;
        case Animated::Alpha:
            // Returning here leaves the graphic's own alpha alone when there is a group.
            if (auto* group = object.Get<CanvasGroup>()) return group->SetAlpha(value.x);
            if (graphic) graphic->SetAlpha(value.x);
            return;
        case Animated::Color:
            if (graphic) graphic->SetColor({value.x, value.y, value.z, value.w});
            return;
        default:
            if (auto* image = object.Get<Image>()) image->SetFillAmount(value.x);
    }
}

Vector4 ReadAnimated(const SceneObject& object, Animated property) {
    if (property == Animated::Scale) return Vector4(object.LocalScale(), 0);
    if (property != Animated::Rotation) return ReadLook(object, property);
    Quaternion rotation = object.LocalRotation();
    return {rotation.x, rotation.y, rotation.z, rotation.w};
}

void WriteAnimated(SceneObject& object, Animated property, const Vector4& value) {
    if (property == Animated::Scale) return object.SetLocalScale(Vector3(value));
    if (property != Animated::Rotation) return WriteLook(object, property, value);
    // The vector keeps w last, but the constructor takes it first: (0, 0, 0, 1), which is no turn,
    // becomes Quaternion(1, 0, 0, 0).
    object.SetLocalRotation(Quaternion(value.w, value.x, value.y, value.z));
}

}  // namespace Kite
