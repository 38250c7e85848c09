#pragma once

#include "engine/graphics/DrawList2D.h"
#include "engine/ui/Rect.h"

namespace Kite {

/// Base of everything that the interface draws. It keeps its triangles until it changes.
class Graphic : public Component {
public:
    static void Describe(Type<Graphic>& type);

    Color GetColor() const { return _color.color; }
    void SetColor(Color color);
    float Alpha() const { return GetColor().a; }
    void SetAlpha(float alpha);

    /// Fingers on it don't reach what lies behind.
    bool isTouchable = false;
    float touchMargin = 0;  // so far around the rectangle they still meet it
    /// Masks above it cut it off.
    bool IsMaskable() const { return _isMaskable; }
    void SetMaskable(bool isMaskable);

    Rect& GetRect() const { return Rect::Of(Object()); }

    /// Its triangles, counted from the rectangle's lower left corner.
    const DrawList2D& Shape(float pixelsPerUnit);
    const Box2D& ShapeBox() const { return _shapeBox; }

    /// Another number after every change that shows; no two graphics ever have the same.
    std::uint32_t LastChange() const { return _lastChange; }
    /// Called before that is read, once a frame while it can be seen.
    virtual void CheckForChanges() {}

    /// A control shades it, without touching its own colour.
    void SetShade(Color shade);
    Color Shade() const { return _shade; }

    void OnEnable() override;
    void OnDisable() override;

protected:
    virtual void Build(DrawList2D& shape, Vector2 size, float pixelsPerUnit) = 0;
    void Changed();

    struct OwnColor {
        Color color;
        bool isGiven = false;  // in the file: then it comes before that of a look
        void ReadFrom(std::string_view text, FieldReader& reader);
    };
    OwnColor _color;

private:
    static std::uint32_t NextChange();

    bool _isMaskable = true;
    Color _shade;
    DrawList2D _shape;
    Box2D _shapeBox;
    Vector2 _builtSize{-1};
    float _builtScale = 0;
    std::uint32_t _lastChange = NextChange();
};

}  // namespace Kite
