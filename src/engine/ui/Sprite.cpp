#include "engine/ui/Sprite.h"

#include "engine/graphics/Picture.h"
#include "engine/ui/VectorPicture.h"

namespace Kite {

namespace {

constexpr float DrawnDensity = 2;  // pixels for a unit: still sharp on fine screens

struct DrawnPath {
    std::string data;
    Color color;
    float stroke = 0;
    static void Describe(Type<DrawnPath>& type) {
        type.Fields<&DrawnPath::data, &DrawnPath::color, &DrawnPath::stroke>();
    }
};

struct DrawnCircle {
    Vector2 center{0};
    float radius = 0, stroke = 0;
    Color color;
    static void Describe(Type<DrawnCircle>& type) {
        type.Fields<&DrawnCircle::center, &DrawnCircle::radius, &DrawnCircle::stroke, &DrawnCircle::color>();
    }
};

struct DrawnSprite {
    Vector2 size{64};
    Sides border;
    static void Describe(Type<DrawnSprite>& type) { type.Fields<&DrawnSprite::size, &DrawnSprite::border>(); }
};

}  // namespace

std::shared_ptr<Sprite> AssetKind<Sprite>::Read(const AssetFile& file) {
    std::string name = file.path.substr(file.path.rfind('/') + 1);
    if (file.file.extension() == ".png") {
        auto texture = LoadPicture(file.file);
        if (!texture) return nullptr;
        texture->name = name;
        return std::make_shared<Sprite>(name, texture);
    }

    Element root = ParseXml(file.ReadAll(), file.file.string());
    FieldReader reader(&file.assets, file.file.string());
    DrawnSprite sprite;
    ReadFields(TypeOf<DrawnSprite>(), &sprite, root, reader, [](const Element&) { return true; });
    if (!(sprite.size.x >= 1 && sprite.size.y >= 1 && sprite.size.x <= 1024 && sprite.size.y <= 1024)) {
        file.Fail("A sprite's size goes from 1 to 1024", root.line);
    }
    VectorPicture picture(sprite.size, DrawnDensity);
    for (const Element& shape : root.children) {
        if (shape.name == "Path") {
            DrawnPath path;
            ReadFields(TypeOf<DrawnPath>(), &path, shape, reader);
            try {
                picture.Path(path.data, path.color, path.stroke);
            } catch (const ArgumentError& error) {
                file.Fail(error.what(), shape.line);
            }
        } else if (shape.name == "Circle") {
            DrawnCircle circle;
            ReadFields(TypeOf<DrawnCircle>(), &circle, shape, reader);
            picture.Circle(circle.center, circle.radius, circle.color, circle.stroke);
        } else {
            file.Fail("A sprite is made of Path and Circle, not of " + shape.name, shape.line);
        }
    }
    auto texture = picture.Finish();
    texture->name = name;
    return std::make_shared<Sprite>(name, texture, sprite.border, DrawnDensity);
}

}  // namespace Kite
