#include "ui/battle/awareness/HudLabel.h"

#include <algorithm>
#include <glm/common.hpp>
#include <glm/vector_relational.hpp>

#include "engine/scene/Time.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Text.h"
#include "ui/battle/awareness/HudPointer.h"

namespace Corvane::Falvora::UI {

namespace {

constexpr float FaintestAlpha = 0.05f;

/// As far as the groups from the object up to below that one have a say.
bool CanBeSeen(const SceneObject* object, const SceneObject* top) {
    for (; object && object != top; object = object->Parent()) {
        const Rect* rect = object->Get<Rect>();
        if (rect && rect->Parts().group && rect->Parts().group->Alpha() < FaintestAlpha) return false;
    }
    return true;
}

/// Or are closer than the gap.
bool Touch(const Box2D& a, const Box2D& b, Vector2 gap) {
    return glm::all(glm::lessThan(a.min - gap, b.max)) && glm::all(glm::lessThan(b.min - gap, a.max));
}

void Enclose(std::optional<Box2D>& all, const SceneObject& object, const Box2D& local) {
    for (const Vector2 corner : {local.min, Vector2(local.min.x, local.max.y), local.max, {local.max.x, local.min.y}}) {
        const Vector2 point(object.PointToWorld({corner, 0}));
        all = all ? Box2D{glm::min(all->min, point), glm::max(all->max, point)} : Box2D{point, point};
    }
}

}  // namespace

void HudLabel::OnCreate() {
    const std::vector<Graphic*> graphics = Object().GetAllBelow<Graphic>(true);
    _graphics.assign(graphics.begin(), graphics.end());
    _pointer = Object().GetAbove<HudPointer>();
    _labels = Object().GetAbove<HudLabels>();
}

void HudLabel::OnEnable() {
    if (_labels) _labels->Add(*this);
}

void HudLabel::OnDisable() {
    if (_labels) _labels->Remove(*this);
}

std::optional<Box2D> HudLabel::Box() {
    if (_neverVanishes && (!_pointer || _pointer->Importance() <= 0)) return std::nullopt;
    if (!CanBeSeen(&Object(), nullptr)) return std::nullopt;
    std::erase_if(_graphics, [](const Ref<Graphic>& graphic) { return !graphic; });
    std::optional<Box2D> box;
    if (_graphics.empty()) Enclose(box, Object(), Rect::Of(Object()).LocalBox());
    for (const Ref<Graphic>& graphic : _graphics) {
        auto* text = dynamic_cast<Text*>(graphic.Get());
        if (!graphic->IsActiveAndEnabled() || graphic->Alpha() < FaintestAlpha) continue;
        if ((text && text->GetText().empty()) || !CanBeSeen(&graphic->Object(), &Object())) continue;
        Enclose(box, graphic->Object(), text ? text->LettersBox() : graphic->GetRect().LocalBox());
    }
    return box;
}

/// One that is shown has a lead, or two would take turns.
float HudLabel::Rank() const {
    constexpr float Lead = 0.8f, ArrowsFirst = 1e8f;
    if (!_pointer) return _rank;
    return _pointer->Distance() * (_isCovered ? 1 : Lead) - _pointer->Importance() - (_isArrow ? ArrowsFirst : 0);
}

void HudLabel::SetCovered(bool isCovered) {
    constexpr float FadeTime = 0.15f;  // seconds
    _isCovered = isCovered;
    Rect& rect = Rect::Of(Object());
    rect.SetEffect(Vector2(0), isCovered ? 0 : Clamp01(rect.EffectAlpha() + Time::UnscaledDelta() / FadeTime));
}

void HudLabels::Add(HudLabel& label) {
    _labels.push_back(&label);
    _places.reserve(_labels.capacity());
    _withoutArrow.reserve(_labels.capacity());
}

void HudLabels::OnLateFrame() {
    constexpr Vector2 Apart{8, 4};  // or two names would read as one
    const Vector2 gap = Apart * Vector2(Object().WorldScale());
    _places.clear();
    _withoutArrow.clear();
    for (HudLabel* label : _labels)
        if (const auto box = label->Box()) _places.push_back({label, *box, label->Rank()});
    std::ranges::sort(_places, {}, &Place::rank);

    auto shownEnd = _places.begin();
    for (const Place& place : _places) {
        const HudPointer* pointer = place.label->Pointer();
        const auto covers = [&](const Place& shown) {
            return shown.label->Pointer() != pointer && Touch(shown.box, place.box, gap);
        };
        const bool canVanish = place.label->CanVanish();
        const bool isCovered = canVanish && (std::ranges::count(_withoutArrow, pointer) > 0 ||
                                             std::any_of(_places.begin(), shownEnd, covers));
        if (canVanish) place.label->SetCovered(isCovered);
        if (!isCovered) *shownEnd++ = place;
        if (isCovered && place.label->IsArrow()) _withoutArrow.push_back(pointer);
    }
}

}  // namespace Corvane::Falvora::UI
