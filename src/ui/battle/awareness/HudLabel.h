#pragma once

#include "core/Namespaces.h"
#include "engine/ui/Box2D.h"

namespace Corvane::Falvora::UI {

class HudLabels;
class HudPointer;

/// A writing, an arrow or an instrument that must not lie on others. Those of a HudPointer vanish where another one
/// matters more, and with a pointer's arrow its writing; all others stand still and keep their place free. One that
/// never vanishes keeps it free, too, if its pointer matters more than by its distance. A label is as large as the
/// letters and pictures below it, or without any as its rectangle.
class HudLabel : public Component {
public:
    static void Describe(Type<HudLabel>& type) {
        type.Fields<&HudLabel::_isArrow, &HudLabel::_neverVanishes, &HudLabel::_rank>();
    }

    /// On the screen; none while it can't be seen.
    std::optional<Box2D> Box();
    const HudPointer* Pointer() const { return _pointer.Get(); }
    bool IsArrow() const { return _isArrow; }
    bool CanVanish() const { return _pointer && !_neverVanishes; }
    /// Where two would lie on each other, the one with the lower rank is shown.
    float Rank() const;
    /// In every frame.
    void SetCovered(bool isCovered);

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    bool _isArrow = false;  // comes before all writings
    bool _neverVanishes = false;
    float _rank = -1e9f;                  // without a pointer
    std::vector<Ref<Graphic>> _graphics;  // some may go before it does, such as the missiles of a clip
    Ref<HudPointer> _pointer;
    Ref<HudLabels> _labels;
    bool _isCovered = false;
};

/// Keeps the labels of the display below it apart.
class HudLabels : public Component {
public:
    static void Describe(Type<HudLabels>& type) { type.RunsAt(FrameOrder::FramePump); }  // when all have moved

    void Add(HudLabel& label);
    void Remove(HudLabel& label) { std::erase(_labels, &label); }

    void OnLateFrame() override;

private:
    struct Place {
        HudLabel* label;
        Box2D box;
        float rank;
    };

    std::vector<HudLabel*> _labels;
    // Of this frame.
    std::vector<Place> _places;
    std::vector<const HudPointer*> _withoutArrow;
};

}  // namespace Corvane::Falvora::UI
