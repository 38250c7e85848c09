#include "engine/ui/Sprite.h"

#include <array>
#include <cmath>

#include "engine/graphics/Picture.h"
#include "engine/ui/VectorPicture.h"

namespace Kite {

namespace {

constexpr float DrawnDensity = 2;  // pixels for a unit: still sharp on fine screens

using Paints = std::array<Color, 3>;

/// A colour, or one of the paints that the drawing's user decides.
struct DrawnColor {
    Color own;
    int paint = -1;

    Color With(const Paints& paints) const { return paint < 0 ? own : paints[std::size_t(paint)]; }
    void ReadFrom(std::string_view text, FieldReader& reader) {
        paint = text == "paint1" ? 0 : text == "paint2" ? 1 : text == "paint3" ? 2 : -1;
        if (paint < 0) own = ReadColorText(text, reader);
    }
};

struct DrawnPath {
    std::string data;
    DrawnColor color;
    float stroke = 0;
    static void Describe(Type<DrawnPath>& type) {
        type.Fields<&DrawnPath::data, &DrawnPath::color, &DrawnPath::stroke>();
    }
};

struct DrawnCircle {
    Vector2 center{0};
    float radius = 0, stroke = 0;
    DrawnColor color;
    static void Describe(Type<DrawnCircle>& type) {
        type.Fields<&DrawnCircle::center, &DrawnCircle::radius, &DrawnCircle::stroke, &DrawnCircle::color>();
    }
};

struct DrawnUse {
    std::string sprite;
    Vector2 at{0};
    float scale = 1, turn = 0;
    bool clipped = false;
    DrawnColor paint1{{}, 0}, paint2{{}, 1}, paint3{{}, 2};
    static void Describe(Type<DrawnUse>& type) {
        using Self = DrawnUse;
        type.Fields<&Self::sprite, &Self::at, &Self::scale, &Self::turn, &Self::clipped>();
        type.Fields<&Self::paint1, &Self::paint2, &Self::paint3>();
    }

    /// Brings the middle of the used drawing to its place.
    glm::mat3 Place(Vector2 middle) const {
        Vector2 right = Vector2(std::cos(turn / DegreesPerRadian), std::sin(turn / DegreesPerRadian)) * scale;
        Vector2 down(-right.y, right.x);
        return {Vector3(right, 0), Vector3(down, 0), Vector3(at - right * middle.x - down * middle.y, 1)};
    }
};

/// A file of shapes.
class Drawing {
public:
    static void Describe(Type<Drawing>& type) { type.Fields<&Drawing::size, &Drawing::border, &Drawing::rim>(); }

    Vector2 size{64};
    Sides border;
    float rim = 0;  // width of a soft dark edge around all shapes, which keeps them readable over the 3D picture

    void Read(const AssetFile& file) {
        _root = ParseXml(file.ReadAll(), file.file.string());
        if (_root.name != "Sprite") file.Fail("Expected <Sprite>, not <" + _root.name + ">", _root.line);
        _reader = FieldReader(&file.assets, file.file.string());
        ReadFields(TypeOf<Drawing>(), this, _root, _reader, [](const Element&) { return true; });
        if (!(size.x >= 1 && size.y >= 1 && size.x <= 1024 && size.y <= 1024)) {
            file.Fail("A sprite's size goes from 1 to 1024", _root.line);
        }
    }

    std::shared_ptr<Texture> Draw() {
        VectorPicture picture(size, DrawnDensity);
        DrawRim(picture);
        DrawInto(picture, Paints());
        return picture.Finish();
    }

private:
    static constexpr int DeepestUse = 8;
    static constexpr float RimAlpha = 0.36f;

    /// The shapes once more, dark and grown: faint far out, stronger near the line.
    void DrawRim(VectorPicture& picture) {
        if (rim <= 0) return;
        for (const float share : {1.0f, 0.5f}) DrawInto(picture, Paints(), rim * share);
    }

    /// With a `rimWidth`, only what lies that far around the shapes.
    void DrawInto(VectorPicture& picture, const Paints& paints, float rimWidth = 0, int depth = 0) {
        const auto colorOf = [&](const DrawnColor& color) {
            const Color own = color.With(paints);
            return rimWidth > 0 ? Color{0, 0, 0, RimAlpha * own.a} : own;
        };
        for (const Element& shape : _root.children) {
            if (shape.name == "Path") {
                auto path = Fields<DrawnPath>(shape);
                try {
                    picture.Path(path.data, colorOf(path.color), path.stroke + 2 * rimWidth);
                } catch (const ArgumentError& error) {
                    Fail(shape, error.what());
                }
            } else if (shape.name == "Circle") {
                auto circle = Fields<DrawnCircle>(shape);
                picture.Circle(circle.center, circle.radius, colorOf(circle.color), circle.stroke + 2 * rimWidth);
            } else if (shape.name == "Use") {
                DrawUse(shape, picture, paints, rimWidth, depth);
            } else {
                Fail(shape, "A sprite is made of Path, Circle and Use, not of " + shape.name);
            }
        }
    }

    void DrawUse(const Element& shape, VectorPicture& picture, const Paints& paints, float rimWidth, int depth) {
        auto use = Fields<DrawnUse>(shape);
        if (!shape.Find("at")) use.at = size / 2.0f;
        if (!_reader.assets->Has(use.sprite)) Fail(shape, "There is no drawing \"" + use.sprite + "\"");
        if (depth == DeepestUse) Fail(shape, "Drawings use each other in a circle");
        Drawing used;
        used.Read(_reader.assets->File(use.sprite, ".xml"));

        const VectorPicture::Brush outer = picture.brush;
        picture.brush = {outer.place * use.Place(used.size / 2.0f), outer.isClipped || use.clipped};
        used.DrawInto(picture, {use.paint1.With(paints), use.paint2.With(paints), use.paint3.With(paints)},
                      rimWidth / use.scale, depth + 1);
        picture.brush = outer;
    }

    template <class Shape>
    Shape Fields(const Element& element) {
        Shape shape;
        ReadFields(TypeOf<Shape>(), &shape, element, _reader);
        return shape;
    }
    [[noreturn]] void Fail(const Element& shape, std::string_view text) const {
        throw AssetError(_reader.file, shape.line, text);
    }

    Element _root;
    FieldReader _reader{nullptr, ""};
};

}  // namespace

std::shared_ptr<Sprite> AssetKind<Sprite>::Read(const AssetFile& file) {
    std::string name = file.path.substr(file.path.rfind('/') + 1);
    if (file.file.extension() == ".png") {
        auto texture = LoadPicture(file.file);
        if (!texture) return nullptr;
        texture->name = name;
        texture->hasMipmaps = true;  // cards show it small, a page of its own large
        return std::make_shared<Sprite>(name, texture);
    }

    Drawing drawing;
    drawing.Read(file);
    auto texture = drawing.Draw();
    texture->name = name;
    texture->SetSource([file] {
        Drawing again;
        again.Read(file);
        return std::move(again.Draw()->Pixels());
    });
    return std::make_shared<Sprite>(name, texture, drawing.border, DrawnDensity);
}

}  // namespace Kite
