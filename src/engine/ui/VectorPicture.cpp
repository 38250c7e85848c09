#include "engine/ui/VectorPicture.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H
#include FT_STROKER_H

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstring>
#include <vector>

#include "engine/base/Errors.h"
#include "engine/ui/Font.h"

namespace Kite {

/// Contours as the font library wants them: corners, and the handles of curves between them.
struct VectorPicture::Outline {
    // Newer versions of the library have them without a sign.
    using Tag = std::remove_pointer_t<decltype(FT_Outline::tags)>;
    using Index = std::remove_pointer_t<decltype(FT_Outline::contours)>;

    std::vector<FT_Vector> points;
    std::vector<Tag> tags;
    std::vector<Index> ends;
    float density, height;
    glm::mat3 place;

    void Add(Vector2 at, Tag tag) {
        at = Vector2(place * Vector3(at, 1));
        auto fixed = [&](float value) { return FT_Pos(std::lround(value * density * 64)); };
        points.push_back({fixed(at.x), fixed(height - at.y)});
        tags.push_back(tag);
    }
    void EndContour() {
        const Index last = Index(points.size() - 1);
        if (!points.empty() && (ends.empty() || ends.back() != last)) ends.push_back(last);
    }
};

namespace {

/// Reads the commands and numbers of a path one by one.
class PathReader {
public:
    explicit PathReader(std::string_view text) : _rest(text) {}

    /// The next letter, or 0 if a number follows or nothing is left.
    char Command() {
        SkipBlanks();
        if (_rest.empty() || !std::isalpha(static_cast<unsigned char>(_rest.front()))) return 0;
        char command = _rest.front();
        _rest.remove_prefix(1);
        return command;
    }
    bool IsAtEnd() {
        SkipBlanks();
        return _rest.empty();
    }
    float Number() {
        SkipBlanks();
        float value = 0;
        auto [end, error] = std::from_chars(_rest.data(), _rest.data() + _rest.size(), value);
        if (error != std::errc() || !std::isfinite(value) || std::abs(value) > 1e4f) {
            throw ArgumentError("A number is missing in the path before \"" + std::string(_rest.substr(0, 12)) + "\"");
        }
        _rest.remove_prefix(std::size_t(end - _rest.data()));
        return value;
    }
    Vector2 Point(Vector2 from) {
        float x = Number(), y = Number();
        return from + Vector2(x, y);
    }

private:
    void SkipBlanks() {
        while (!_rest.empty() && (_rest.front() <= ' ' || _rest.front() == ',')) _rest.remove_prefix(1);
    }
    std::string_view _rest;
};

}  // namespace

VectorPicture::VectorPicture(Vector2 size, float density) : _density(density) {
    auto pixels = [&](float length) { return std::clamp(int(std::ceil(length * density)), 1, 2048); };
    _texture = std::make_shared<Texture>(pixels(size.x), pixels(size.y));
    _texture->hasMipmaps = true;
}

VectorPicture::~VectorPicture() = default;

void VectorPicture::Path(std::string_view path, Color color, float stroke) {
    Outline outline{{}, {}, {}, _density, float(_texture->Height()) / _density, brush.place};
    PathReader reader(path);
    Vector2 pen(0), start(0);
    char command = 0;
    while (!reader.IsAtEnd()) {
        char next = reader.Command();
        if (next) command = next;
        if (!command) throw ArgumentError("A path begins with a letter");
        bool isStep = command >= 'a';
        Vector2 from = isStep ? pen : Vector2(0);
        switch (std::toupper(static_cast<unsigned char>(command))) {
            case 'M':
                outline.EndContour();
                pen = start = reader.Point(from);
                outline.Add(pen, FT_CURVE_TAG_ON);
                command = isStep ? 'l' : 'L';  // further points are lines
                break;
            case 'L':
                outline.Add(pen = reader.Point(from), FT_CURVE_TAG_ON);
                break;
            case 'H':
                outline.Add(pen = {from.x + reader.Number(), pen.y}, FT_CURVE_TAG_ON);
                break;
            case 'V':
                outline.Add(pen = {pen.x, from.y + reader.Number()}, FT_CURVE_TAG_ON);
                break;
            case 'C':
                outline.Add(reader.Point(from), FT_CURVE_TAG_CUBIC);
                outline.Add(reader.Point(from), FT_CURVE_TAG_CUBIC);
                outline.Add(pen = reader.Point(from), FT_CURVE_TAG_ON);
                break;
            case 'Q':
                outline.Add(reader.Point(from), FT_CURVE_TAG_CONIC);
                outline.Add(pen = reader.Point(from), FT_CURVE_TAG_ON);
                break;
            case 'Z':
                if (pen != start) outline.Add(start, FT_CURVE_TAG_ON);
                outline.EndContour();
                pen = start;
                command = 0;
                break;
            default:
                throw ArgumentError(std::string("The path has an unknown command ") + command);
        }
    }
    outline.EndContour();
    Fill(outline, color, stroke);
}

void VectorPicture::Circle(Vector2 center, float radius, Color color, float stroke) {
    Outline outline{{}, {}, {}, _density, float(_texture->Height()) / _density, brush.place};
    constexpr float Handle = 0.5522847f;  // of the radius: makes four curves a circle
    Vector2 way(radius, 0);
    outline.Add(center + way, FT_CURVE_TAG_ON);
    for (int quarter = 0; quarter < 4; ++quarter) {
        Vector2 next(-way.y, way.x);
        outline.Add(center + way + next * Handle, FT_CURVE_TAG_CUBIC);
        outline.Add(center + next + way * Handle, FT_CURVE_TAG_CUBIC);
        outline.Add(center + next, FT_CURVE_TAG_ON);
        way = next;
    }
    outline.EndContour();
    Fill(outline, color, stroke);
}

namespace {

/// Takes the stretches of pixels that a shape covers, and lays its colour over what is there.
struct DrawnShape {
    Texture& texture;
    Color color;
    bool isClipped;

    static void DrawSpans(int y, int count, const FT_Span* spans, void* self) {
        auto& shape = *static_cast<DrawnShape*>(self);
        int row = shape.texture.Height() - 1 - y;
        for (const FT_Span* span = spans; span < spans + count; ++span) {
            std::uint8_t* first = &shape.texture.Pixels()[(std::size_t(row) * shape.texture.Width() + span->x) * 4];
            shape.Draw(first, first + span->len * 4, float(span->coverage) / 255 * shape.color.a);
        }
    }

    void Draw(std::uint8_t* pixel, std::uint8_t* end, float over) const {
        if (over >= 1 && !isClipped && pixel < end) return Cover(pixel, end);
        const float own[] = {color.r * 255, color.g * 255, color.b * 255};
        for (; pixel < end && over > 0; pixel += 4) {
            float under = (isClipped ? 1 : float(pixel[3]) / 255) * (1 - over), alpha = over + under;
            for (int part = 0; part < 3; ++part) {
                pixel[part] = std::uint8_t((own[part] * over + float(pixel[part]) * under) / alpha + 0.5f);
            }
            if (!isClipped) pixel[3] = std::uint8_t(alpha * 255 + 0.5f);
        }
    }

    /// Nothing shines through. Most of a large picture is drawn so, and many times over.
    void Cover(std::uint8_t* first, std::uint8_t* end) const {
        const auto byte = [](float share) { return std::uint8_t(share * 255 + 0.5f); };
        const std::uint8_t own[] = {byte(color.r), byte(color.g), byte(color.b), 255};
        std::memcpy(first, own, sizeof own);
        for (std::ptrdiff_t done = sizeof own; done < end - first; done *= 2)
            std::memcpy(first + done, first, std::size_t(std::min(done, end - first - done)));
    }
};

}  // namespace

void VectorPicture::Fill(Outline& shape, Color color, float stroke) {
    if (shape.points.empty()) return;
    auto* library = static_cast<FT_Library>(Font::Library());
    using Index = Outline::Index;
    FT_Outline outline{Index(shape.ends.size()), Index(shape.points.size()), shape.points.data(),
                       shape.tags.data(),        shape.ends.data(),          FT_OUTLINE_NONE};
    FT_Outline line{};
    stroke *= glm::length(Vector2(brush.place[0]));
    if (stroke > 0) {
        FT_Stroker stroker = nullptr;
        FT_Stroker_New(library, &stroker);
        FT_Stroker_Set(stroker, FT_Fixed(stroke * _density * 32), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND,
                       0);
        FT_Stroker_ParseOutline(stroker, &outline, true);
        FT_UInt points = 0, contours = 0;
        FT_Stroker_GetCounts(stroker, &points, &contours);
        FT_Outline_New(library, points, FT_Int(contours), &line);
        line.n_points = line.n_contours = 0;
        FT_Stroker_Export(stroker, &line);
        FT_Stroker_Done(stroker);
    }

    DrawnShape target{*_texture, color, brush.isClipped};
    FT_Raster_Params params{};
    params.flags = FT_RASTER_FLAG_AA | FT_RASTER_FLAG_DIRECT | FT_RASTER_FLAG_CLIP;
    params.clip_box = {0, 0, _texture->Width(), _texture->Height()};
    params.gray_spans = &DrawnShape::DrawSpans;
    params.user = &target;
    FT_Outline_Render(library, stroke > 0 ? &line : &outline, &params);
    if (stroke > 0) FT_Outline_Done(library, &line);
}

std::shared_ptr<Texture> VectorPicture::Finish() {
    // What can't be seen takes on the colour beside it, or smooth edges would darken.
    std::uint8_t* pixels = _texture->Pixels().data();
    int width = _texture->Width(), height = _texture->Height();
    auto at = [&](int x, int y) { return &pixels[(std::size_t(y) * std::size_t(width) + std::size_t(x)) * 4]; };
    for (int pass = 0; pass < 2; ++pass) {
        for (int y = 0; y < height; ++y) {
            const std::uint8_t* seen = nullptr;
            for (int i = 0; i < width; ++i) {
                std::uint8_t* pixel = at(pass ? width - 1 - i : i, y);
                if (pixel[3] > 0) {
                    seen = pixel;
                } else if (seen && (pass == 0 || (pixel[0] | pixel[1] | pixel[2]) == 0)) {
                    std::copy(seen, seen + 3, pixel);
                }
            }
        }
    }
    for (int y = 1; y < height; ++y) {
        for (int x = 0; x < width; ++x) {
            std::uint8_t *pixel = at(x, y), *above = at(x, y - 1);
            if (pixel[3] == 0 && (pixel[0] | pixel[1] | pixel[2]) == 0) std::copy(above, above + 3, pixel);
        }
    }
    for (int y = height - 2; y >= 0; --y) {
        for (int x = 0; x < width; ++x) {
            std::uint8_t *pixel = at(x, y), *below = at(x, y + 1);
            if (pixel[3] == 0 && (pixel[0] | pixel[1] | pixel[2]) == 0) std::copy(below, below + 3, pixel);
        }
    }
    _texture->Changed();
    return std::move(_texture);
}

}  // namespace Kite
