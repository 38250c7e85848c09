#include "game/dev/ScreenReader.h"

#include <algorithm>

#include "engine/base/Text.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Control.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Text.h"
#include "engine/ui/TextMarkup.h"
#include "engine/ui/UserInterface.h"
#include "ui/battle/awareness/HudPointer.h"
#include "ui/battle/awareness/UIDamageCounterElement.h"

namespace Corvane::Falvora {
namespace {

constexpr float FaintestAlpha = 0.3f;
constexpr float Tolerance = 3;  // canvas units or pixels

Box2D OnScreen(const SceneObject& object, const Box2D& local) {
    const Vector2 a(object.PointToWorld(Vector3(local.min, 0))), b(object.PointToWorld(Vector3(local.max, 0)));
    return {glm::min(a, b), glm::max(a, b)};
}

Box2D Common(const Box2D& a, const Box2D& b) {
    return {glm::max(a.min, b.min), glm::min(a.max, b.max)};
}

bool HasArea(const Box2D& box) {
    return box.Width() > Tolerance && box.Height() > Tolerance;
}

std::string PathOf(const SceneObject& object) {
    const SceneObject* parent = object.Parent();
    return parent && parent->Parent() ? PathOf(*parent) + "/" + object.Name() : object.Name();
}

std::string Quote(SceneObject& object) {
    return PathOf(object) + " \"" + object.Get<Text>()->GetText() + "\"";
}

}  // namespace

ScreenReader::ScreenReader(World& world) : _interface(UserInterface::Of(world)) {
    for (Canvas* canvas : _interface.Canvases()) {
        if (canvas->isInWorld || canvas->isCentered) continue;
        LayOutBelow(canvas->Object());  // what this frame has brought has no place yet
        Read(canvas->Object(), 1, nullptr);
    }
}

void ScreenReader::Read(SceneObject& object, float alpha, const Box2D* mask) {
    Rect* rect = object.Get<Rect>();
    if (!rect || !object.IsActive()) return;
    if (object.Get<HudPointer>() || object.Get<UIDamageCounterElement>()) return;  // they go where their targets go
    if (auto* group = object.Get<CanvasGroup>()) alpha *= group->Alpha();
    alpha *= rect->EffectAlpha();
    if (alpha < FaintestAlpha) return;
    _drawOrder.emplace(&object, int(_drawOrder.size()));

    Box2D box = OnScreen(object, rect->LocalBox());
    if (auto* control = object.Get<Control>(); control && control->IsInteractable())
        _handles.push_back({&object, box, mask != nullptr});
    if (auto* text = object.Get<Text>(); text && text->IsEnabled() && alpha * text->Alpha() >= FaintestAlpha)
        ReadText(*text, mask);
    if (object.Get<Mask>()) {
        if (mask) box = Common(box, *mask);
        mask = &box;
    }
    for (auto& child : object.Children()) Read(*child, alpha, mask);
}

void ScreenReader::ReadText(Text& text, const Box2D* mask) {
    const TextLayout& layout = text.Layout();
    if (layout.CharacterCount() == 0) return;
    const Box2D place = text.GetRect().LocalBox();
    const Box2D local = text.LettersBox();
    const Vector2 size = local.Size();
    const bool isTooLarge = (place.Width() > 0 && size.x > place.Width() + Tolerance) ||
                            (place.Height() > 0 && layout.LineCount() > 1 && size.y > place.Height() + Tolerance);

    Box2D letters = OnScreen(text.Object(), local);
    if (mask) letters = Common(letters, *mask);
    if (HasArea(letters)) _writings.push_back({&text.Object(), letters, mask != nullptr, isTooLarge});
}

/// By something that is drawn later and takes the finger there, such as the veil behind a popup.
bool ScreenReader::IsCovered(const SceneObject& object, Vector2 point) const {
    const auto hit = _drawOrder.find(_interface.HitAt(point));
    return hit != _drawOrder.end() && hit->second > _drawOrder.at(&object) && !hit->first->IsChildOf(object);
}

bool ScreenReader::LeavesScreen(const Box2D& box) const {
    const Box2D inside = Common(box, Box2D{Vector2(0), _interface.ScreenSize()}.Shrunk(-Tolerance));
    return HasArea(inside) && inside != box;  // what lies all outside waits there to slide in
}

std::vector<Vector2> ScreenReader::Controls() const {
    std::vector<Vector2> points;
    for (const Handle& handle : _handles) {
        const SceneObject* hit = _interface.HitAt(handle.box.Center());
        if (hit && hit->IsChildOf(*handle.object)) points.push_back(handle.box.Center());
    }
    return points;
}

std::set<std::string> ScreenReader::WordsOf(std::string_view text) {
    const auto isLetter = [](unsigned char c) { return std::isalnum(c) || c >= 0x80; };  // names may have digits
    const std::string plain = ToUpper(ToUtf8(MarkedText::Parse(text).characters));
    std::set<std::string> words;
    for (auto end = plain.begin(); end != plain.end();) {
        const auto start = std::find_if(end, plain.end(), isLetter);
        end = std::find_if_not(start, plain.end(), isLetter);
        if (end - start > 1) words.emplace(start, end);
    }
    return words;
}

std::vector<std::string> ScreenReader::Flaws(const std::set<std::string>& foreignWords) const {
    std::vector<std::string> flaws;
    for (const Handle& handle : _handles)
        if (!handle.isMasked && LeavesScreen(handle.box))
            flaws.push_back(PathOf(*handle.object) + " leaves the screen");
    for (auto writing = _writings.begin(); writing != _writings.end(); ++writing) {
        if (IsCovered(*writing->object, writing->letters.Center())) continue;
        if (std::ranges::any_of(WordsOf(writing->object->Get<Text>()->GetText()),
                                [&](const std::string& word) { return foreignWords.contains(word); }))
            flaws.push_back(Quote(*writing->object) + " isn't translated");
        if (writing->isTooLarge) flaws.push_back(Quote(*writing->object) + " outgrows its place");
        if (!writing->isMasked && LeavesScreen(writing->letters))
            flaws.push_back(Quote(*writing->object) + " leaves the screen");
        for (auto later = writing + 1; later != _writings.end(); ++later) {
            const Box2D both = Common(writing->letters, later->letters);
            if (HasArea(both) && !IsCovered(*writing->object, both.Center()))
                flaws.push_back(Quote(*writing->object) + " lies under " + Quote(*later->object));
        }
    }
    return flaws;
}

}  // namespace Corvane::Falvora
