#pragma once

#include "engine/ui/Graphic.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/UiStyle.h"

namespace Kite {

enum class ImageType { Simple, Sliced, Filled };

/// A sprite, or without one a plain panel in the colours of the style file:
///
///     <Image sprite="ui/icons/Fuel" color="Accent"/>
///     <Image look="Card"/>
///     <Image color="Danger" radius="4" type="Filled" fill="Horizontal"/>
class Image : public Graphic, public IMeasured {
public:
    using Base = Graphic;
    static void Describe(Type<Image>& type);
    Image() { isTouchable = true; }

    /// None shows a plain area.
    const SpriteRef& GetSprite() const { return _sprite; }
    void SetSprite(SpriteRef sprite);
    void SetImageType(ImageType type);

    /// 0 to 1, what isn't a number counts as 0. It shows in a filled image.
    float FillAmount() const { return _fillAmount; }
    void SetFillAmount(float amount);
    void SetFill(FillWay way, int origin, bool isClockwise = true);

    void SetLook(std::string_view nameInStyle);

    float PreferredSize(int axis) override;

protected:
    void Build(DrawList2D& shape, Vector2 size, float pixelsPerUnit) override;

private:
    struct LookName {
        std::shared_ptr<const PanelLook> look;
        void ReadFrom(std::string_view text, FieldReader& reader);
    };

    SpriteRef _sprite;
    LookName _look;
    float _radius = 0;
    ImageType _type = ImageType::Simple;
    FillWay _fill = FillWay::Horizontal;
    float _fillAmount = 1;
    int _fillOrigin = 0;
    bool _isClockwise = true;
    bool _keepsShape = false;  // the sprite's proportions, as large as fits
};

/// A texture as it is: what a camera films, a picture that came over the network.
class RawImage : public Graphic {
public:
    using Base = Graphic;
    RawImage() { isTouchable = true; }

    const std::shared_ptr<const Texture>& GetTexture() const { return _texture; }
    void SetTexture(std::shared_ptr<const Texture> texture);

protected:
    void Build(DrawList2D& shape, Vector2 size, float pixelsPerUnit) override;

private:
    std::shared_ptr<const Texture> _texture;
};

/// A disc or, with a thickness, a ring or an arc that fills its rectangle.
class CircleGraphic : public Graphic {
public:
    using Base = Graphic;
    static void Describe(Type<CircleGraphic>& type);

    /// How much of it shows, clockwise from `from` degrees (0 is the top).
    void SetFillAmount(float amount);

protected:
    void Build(DrawList2D& shape, Vector2 size, float pixelsPerUnit) override;

private:
    float _thickness = 0, _from = 0, _fillAmount = 1;
};

/// A line through points, which count from the rectangle's pivot.
class LineGraphic : public Graphic {
public:
    using Base = Graphic;
    static void Describe(Type<LineGraphic>& type);

    const std::vector<Vector2>& Points() const { return _points; }
    void SetPoints(std::span<const Vector2> points);
    void SetPoints(Vector2 from, Vector2 to);

protected:
    void Build(DrawList2D& shape, Vector2 size, float pixelsPerUnit) override;

private:
    std::vector<Vector2> _points;
    float _width = 2;
};

}  // namespace Kite
