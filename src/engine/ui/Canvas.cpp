#include "engine/ui/Canvas.h"

#include <algorithm>
#include <bit>
#include <cmath>
#include <glm/common.hpp>

#include "engine/scene/Time.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Shapes2D.h"
#include "engine/ui/UserInterface.h"

namespace Kite {

namespace {

bool Overlap(const Box2D& a, const Box2D& b) {
    return a.min.x < b.max.x && b.min.x < a.max.x && a.min.y < b.max.y && b.min.y < a.max.y;
}

std::uint32_t ShadePacked(std::uint32_t rgba, const std::uint32_t shade[4]) {
    std::uint32_t result = 0;
    for (int i = 0; i < 4; ++i) result |= ((rgba >> (8 * i) & 255) * shade[i] + 127) / 255 << (8 * i);
    return result;
}

/// Mixes what it is given into one number that differs if any of it did.
class FingerprintMaker {
public:
    void Add(std::uint64_t value) {
        _sum = (_sum ^ value) * 0x9E3779B97F4A7C15ull;
        _sum ^= _sum >> 32;
    }
    void Add(float value) { Add(std::uint64_t(std::bit_cast<std::uint32_t>(value))); }
    std::uint64_t Sum() const { return _sum | 1; }

private:
    std::uint64_t _sum = 0x243F6A8885A308D3ull;
};

void AddToFingerprint(FingerprintMaker& maker, SceneObject& object) {
    if (auto* rect = object.Get<Rect>()) {
        object.ToWorld();  // its version counts from the last look
        Handle handle = rect->GetHandle();
        maker.Add(std::uint64_t(handle.slot) << 32 | handle.generation);
        maker.Add(std::uint64_t(object.PoseVersion()) << 32 | rect->Parts().layoutChanges);
        const RectParts& parts = rect->Parts();
        maker.Add(rect->EffectAlpha() + 2 * parts.dimming);
        if (parts.group) maker.Add(parts.group->Alpha());
        if (parts.mask) maker.Add(std::uint64_t(parts.mask->showsGraphic) + 2);
        for (Graphic* graphic : parts.graphics) {
            graphic->CheckForChanges();
            maker.Add(std::uint64_t(graphic->LastChange()));
        }
    }
    maker.Add(std::uint64_t(object.ChildCount()));
    for (const auto& child : object.Children()) {
        if (child->IsActiveSelf()) AddToFingerprint(maker, *child);
    }
}

}  // namespace

void Canvas::Describe(Type<Canvas>& type) {
    type.Fields<&Canvas::referenceSize, &Canvas::order, &Canvas::notchMargin>();
    type.Field<&Canvas::isInWorld>("inWorld");
    type.Field<&Canvas::isCentered>("centered");
}

void Canvas::OnCreate() {
    FitToScreen(UserInterface::Of(GetWorld()).ScreenSize());
}
void Canvas::OnEnable() {
    UserInterface::Of(GetWorld()).Add(*this);
}
void Canvas::OnDisable() {
    UserInterface::Of(GetWorld()).Remove(*this);
}

void Canvas::FitToScreen(Vector2 screen) {
    if (isInWorld) return;
    float scale = 1;
    if (referenceSize.x > 0 && referenceSize.y > 0) {
        scale = std::min(screen.x / referenceSize.x, screen.y / referenceSize.y);
    }
    _pixelsPerUnit = std::max(scale, 0.01f);
    _screenSize = screen;
    Rect& rect = GetRect();
    rect.SetAnchors(Vector2(0.5f), Vector2(0.5f));
    constexpr float LongestWithoutNotch = 2;  // widths for each height
    _sideMargin = screen.x > screen.y * LongestWithoutNotch ? notchMargin : 0;
    rect.SetSizeDelta(screen / _pixelsPerUnit - Vector2(2 * _sideMargin, 0));
    Object().SetLocalScale(Vector3(_pixelsPerUnit));
    _origin = isCentered ? glm::floor(screen * 0.5f) : Vector2(0);
    Object().SetPosition(Vector3(screen * rect.Pivot() - _origin, Object().Position().z));
}

std::uint64_t Canvas::Fingerprint() {
    FingerprintMaker maker;
    maker.Add(_shapeScale);
    AddToFingerprint(maker, Object());
    return maker.Sum();
}

void Canvas::ChooseShapeScale() {
    constexpr float Rest = 0.2f, MostStretch = 1.1f;
    if (_pixelsPerUnit != _lastScale) _scaledAt = Time::UnscaledNow();
    _lastScale = _pixelsPerUnit;
    bool isFar = std::max(_pixelsPerUnit, _shapeScale) > std::min(_pixelsPerUnit, _shapeScale) * MostStretch;
    if (isFar || Time::UnscaledNow() - _scaledAt >= Rest) _shapeScale = _pixelsPerUnit;
}

void Canvas::Refresh(Vector2 screenSize) {
    FitToScreen(screenSize);
    ChooseShapeScale();
    std::uint64_t now = Fingerprint();
    if (now != _drawn) {
        LayOutBelow(Object());
        now = Fingerprint();
        _drawn = now;
        ++_redraws;
        _list.Clear();
        _masks.clear();
        if (isInWorld) _fromWorld = glm::inverse(Object().ToWorld());
        constexpr float Everywhere = 1e9f;
        Box2D visible = isInWorld ? Box2D{Vector2(-Everywhere), Vector2(Everywhere)} : Box2D{Vector2(0), screenSize};
        Draw(Object(), 1, visible);
    }
    _list.isInWorld = isInWorld;
    _list.transform = isInWorld ? Object().ToWorld() : Matrix4(1);
}

Box2D Canvas::Place::Around(const Box2D& box) const {
    Vector2 a = (*this)(box.min), b = (*this)(box.max);
    Vector2 c = (*this)({box.min.x, box.max.y}), d = (*this)({box.max.x, box.min.y});
    return {glm::min(glm::min(a, b), glm::min(c, d)), glm::max(glm::max(a, b), glm::max(c, d))};
}

Canvas::Place Canvas::PlaceOf(const Rect& rect) const {
    const Matrix4& inWorld = rect.Object().ToWorld();
    Matrix4 on = isInWorld ? _fromWorld * inWorld : inWorld;
    Place place{Vector2(on[0]), Vector2(on[1]), Vector2(on[3])};
    place.corner = place(-rect.Pivot() * rect.Size()) + _origin;
    // Upright things stand on whole pixels, which keeps letters and edges sharp.
    if (!isInWorld && place.right.y == 0 && place.up.x == 0) place.corner = glm::floor(place.corner + 0.5f);
    return place;
}

void Canvas::Draw(SceneObject& object, float alpha, const Box2D& visible) {
    std::size_t masksBefore = _masks.size();
    Box2D visibleBelow = visible;
    if (auto* rect = object.Get<Rect>()) {
        const RectParts& parts = rect->Parts();
        alpha *= rect->EffectAlpha() * parts.dimming * (parts.group ? parts.group->Alpha() : 1);
        if (alpha <= 0) return;
        if (!parts.graphics.empty() || parts.mask) {
            Place place = PlaceOf(*rect);
            if (!parts.mask || parts.mask->showsGraphic) {
                for (Graphic* graphic : parts.graphics) DrawGraphic(*graphic, place, alpha, visible);
            }
            if (parts.mask) {
                OpenMask(parts.graphics.empty() ? nullptr : parts.graphics.front(), place, rect->Size());
                Box2D box = place.Around({Vector2(0), rect->Size()});
                visibleBelow = {glm::max(box.min, visible.min), glm::min(box.max, visible.max)};
            }
        }
    }
    for (const auto& child : object.Children()) {
        if (child->IsActiveSelf()) Draw(*child, alpha, visibleBelow);
    }
    if (_masks.size() > masksBefore) {
        AddCommand(DrawList2D::Command::Kind::PopMask, _masks.back());
        _masks.pop_back();
    }
}

void Canvas::DrawGraphic(Graphic& graphic, const Place& place, float alpha, const Box2D& visible) {
    using Kind = DrawList2D::Command::Kind;
    const DrawList2D& shape = graphic.Shape(_shapeScale);
    if (shape.indices.empty()) return;
    if (graphic.IsMaskable() || _masks.empty()) {
        if (Overlap(place.Around(graphic.ShapeBox()), visible)) Append(shape, place, graphic.Shade(), alpha);
        return;
    }
    for (auto mask = _masks.rbegin(); mask != _masks.rend(); ++mask) AddCommand(Kind::PopMask, *mask);
    Append(shape, place, graphic.Shade(), alpha);
    for (const Open& mask : _masks) AddCommand(Kind::PushMask, mask);
}

void Canvas::AddCommand(DrawList2D::Command::Kind kind, const Open& mask) {
    _list.commands.push_back({kind, mask.texture, mask.isAlphaOnly, mask.firstIndex, mask.indexCount});
}

void Canvas::OpenMask(Graphic* graphic, const Place& place, Vector2 size) {
    static thread_local DrawList2D plain;  // keeps its memory
    plain.Clear();
    if (!graphic) Shapes2D(plain).Plain({Vector2(0), size}, Color{});
    const DrawList2D& shape = graphic ? graphic->Shape(_shapeScale) : plain;

    Open mask{std::uint32_t(_list.indices.size()), std::uint32_t(shape.indices.size()), nullptr, false};
    if (!shape.commands.empty()) {
        mask.texture = shape.commands.front().texture;
        mask.isAlphaOnly = shape.commands.front().isAlphaOnly;
    }
    AddTriangles(shape, place, Color{}, 1);
    AddCommand(DrawList2D::Command::Kind::PushMask, mask);
    _masks.push_back(mask);
}

void Canvas::AddTriangles(const DrawList2D& shape, const Place& place, Color shade, float alpha) {
    _list.textures.insert(_list.textures.end(), shape.textures.begin(), shape.textures.end());
    shade.a *= alpha;
    const std::uint32_t packed = Shapes2D::Pack(shade);
    const std::uint32_t parts[4] = {packed & 255, packed >> 8 & 255, packed >> 16 & 255, packed >> 24};
    bool isPlain = packed == 0xffffffff;
    auto firstVertex = std::uint32_t(_list.vertices.size());
    _list.vertices.resize(_list.vertices.size() + shape.vertices.size());
    Vertex2D* vertexTo = _list.vertices.data() + firstVertex;
    for (const Vertex2D& vertex : shape.vertices) {
        *vertexTo++ = {place(vertex.position), vertex.uv, isPlain ? vertex.rgba : ShadePacked(vertex.rgba, parts)};
    }
    std::size_t firstIndex = _list.indices.size();
    _list.indices.resize(firstIndex + shape.indices.size());
    std::uint32_t* indexTo = _list.indices.data() + firstIndex;
    for (std::uint32_t index : shape.indices) *indexTo++ = firstVertex + index;
}

void Canvas::Append(const DrawList2D& shape, const Place& place, Color shade, float alpha) {
    auto firstIndex = std::uint32_t(_list.indices.size());
    AddTriangles(shape, place, shade, alpha);
    for (const DrawList2D::Command& command : shape.commands) {
        auto* last = _list.commands.empty() ? nullptr : &_list.commands.back();
        if (last && last->kind == DrawList2D::Command::Kind::Draw && last->texture == command.texture &&
            last->isAlphaOnly == command.isAlphaOnly) {
            last->indexCount += command.indexCount;
        } else {
            _list.commands.push_back(command);
            _list.commands.back().firstIndex += firstIndex;
        }
    }
}

// ---- fingers ----

static bool AllowHit(const SceneObject& object, const SceneObject& canvas, Vector2 point) {
    for (const SceneObject* at = &object; at; at = at->Parent()) {
        for (const auto& component : at->Components()) {
            auto* filter = dynamic_cast<const IHitFilter*>(component.get());
            if (filter && component->IsEnabled() && !filter->AllowsHit(point)) return false;
        }
        if (at == &canvas) break;
    }
    return true;
}

static SceneObject* FindHit(SceneObject& object, const Canvas& canvas, Vector2 point) {
    const auto& children = object.Children();
    for (std::size_t i = children.size(); i-- > 0;) {
        if (!children[i]->IsActiveSelf()) continue;
        if (SceneObject* hit = FindHit(*children[i], canvas, point)) return hit;
    }
    auto* rect = object.Get<Rect>();
    if (!rect) return nullptr;
    auto inside = rect->WorldToLocal(point - canvas.Origin());
    bool isHit = inside && std::ranges::any_of(rect->Parts().graphics, [&](const Graphic* graphic) {
                     return graphic->isTouchable && rect->LocalBox().Shrunk(-graphic->touchMargin).Contains(*inside);
                 });
    return isHit && AllowHit(object, canvas.Object(), point) ? &object : nullptr;
}

SceneObject* Canvas::HitAt(Vector2 screenPoint) {
    return isInWorld ? nullptr : FindHit(Object(), *this, screenPoint);
}

}  // namespace Kite
