#pragma once

#include <array>
#include <optional>
#include <vector>

#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Box2D.h"
#include "engine/ui/Sides.h"

namespace Kite {

class CanvasGroup;
class ContentSize;
class Graphic;
class ILayout;
class Mask;

/// What belongs to a rectangle's object while it is active; each part signs up by itself.
struct RectParts {
    std::vector<Graphic*> graphics;
    std::vector<ILayout*> layouts;
    ContentSize* contentSize = nullptr;
    CanvasGroup* group = nullptr;
    Mask* mask = nullptr;
    float dimming = 1;  // below 1 while a control on the object is switched off
    std::uint32_t layoutChanges = 0;
};

/// The place of an interface object: a rectangle that hangs on its parent's by
/// anchors. Lengths are canvas units, y up. The object's own position is that of the
/// pivot; in a canvas on the screen its world position counts screen pixels, and
/// moving the object moves the rectangle.
///
///     <Rect anchor="top" position="0 -40" size="240 64"/>     hangs on the middle of the upper edge
///     <Rect stretch="all" margin="16"/>                       fills its parent but for 16 units around
///     <Rect anchor="bottom" stretch="horizontal" size="0 80"/> a bar along the lower edge
///
/// `anchor` also sets the pivot to the same corner or edge, unless `pivot` is given.
class Rect final : public Component, private IPoseSource {
public:
    static void Describe(Type<Rect>& type);

    /// The object's rectangle; one that fills the parent if it has had none.
    static Rect& Of(SceneObject& object);
    const Rect* ParentRect() const;

    // Fractions of the parent's rectangle, from its lower left corner.
    Vector2 AnchorMin() const { return _anchorMin; }
    Vector2 AnchorMax() const { return _anchorMax; }
    void SetAnchors(Vector2 min, Vector2 max);
    Vector2 Pivot() const { return _pivot.at; }
    void SetPivot(Vector2 pivot);

    /// From the anchors to the pivot.
    Vector2 AnchoredPosition() const;
    void SetAnchoredPosition(Vector2 position);
    /// Size beyond what the anchors span.
    Vector2 SizeDelta() const { return _sizeDelta; }
    void SetSizeDelta(Vector2 delta);
    /// From the lower left anchor to the lower left corner, and the same at the upper right.
    Vector2 OffsetMin() const { return AnchoredPosition() - _sizeDelta * Pivot(); }
    Vector2 OffsetMax() const { return AnchoredPosition() + _sizeDelta * (Vector2(1) - Pivot()); }
    void SetOffsets(Vector2 min, Vector2 max);
    void Stretch(float margin = 0);

    // What comes out of it.
    Vector2 Size() const;
    float Width() const { return Size().x; }
    float Height() const { return Size().y; }
    void SetSize(Vector2 size);
    void SetSize(int axis, float size);  // 0: width, 1: height
    /// Along one axis: so far from the parent's lower left corner, and so large.
    void Place(int axis, float from, float size);
    /// Around the pivot, in the object's own space.
    Box2D LocalBox() const;
    /// Lower left, upper left, upper right, lower right.
    std::array<Vector3, 4> WorldCorners() const;

    bool Contains(Vector2 screenPoint) const;
    /// Where on the screen its middle is, and a finger would press it.
    Vector2 ScreenCenter() const;
    /// From the screen, or from the world, into the object's own space; none if it is squeezed flat.
    std::optional<Vector2> ToLocal(Vector2 screenPoint) const;
    std::optional<Vector2> WorldToLocal(Vector2 point) const;

    /// Works out all layouts in it at once, instead of at the frame's end.
    void LayOutNow();

    /// An animation on top: a shift and an opacity that leave the rectangle's own values alone.
    void SetEffect(Vector2 shift, float alpha);
    float EffectAlpha() const { return _effectAlpha; }

    RectParts& Parts() { return _parts; }
    const RectParts& Parts() const { return _parts; }

    void OnAttach() override;
    void OnValidate() override;
    void OnDestroy() override;

private:
    struct PivotPoint {
        Vector2 at{0.5f};
        bool isGiven = false;
        void ReadFrom(std::string_view text, FieldReader& reader);
    };
    struct AnchorWord {  // "top", "bottom left", "center"
        std::optional<Vector2> point;
        void ReadFrom(std::string_view text, FieldReader& reader);
    };
    struct StretchWord {  // "all", "horizontal", "vertical"
        bool axes[2] = {false, false};
        void ReadFrom(std::string_view text, FieldReader& reader);
    };
    struct Margin {
        std::optional<Sides> sides;
        void ReadFrom(std::string_view text, FieldReader& reader) { sides.emplace().ReadFrom(text, reader); }
    };

    Vector2 ScreenOrigin() const;
    void UpdatePose() override;
    void Changed() const;

    Vector2 _anchorMin{0.5f}, _anchorMax{0.5f};
    PivotPoint _pivot;
    Vector2 _position{0}, _sizeDelta{0};
    AnchorWord _anchorWord;
    StretchWord _stretchWord;
    Margin _margin;

    Vector2 _size{0};
    Vector2 _placedAt{0};  // where it put its object; if that is elsewhere, somebody has moved it
    Vector2 _shift{0};
    float _effectAlpha = 1;
    bool _isPlacing = false;
    RectParts _parts;
};

}  // namespace Kite
