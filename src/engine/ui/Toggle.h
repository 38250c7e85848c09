#pragma once

#include <vector>

#include "engine/ui/Control.h"

namespace Kite {

class Toggle;

/// Keeps at most one of its toggles on. When another one is chosen it already counts
/// as on while the old one goes off and reports; then the new one reports.
class ToggleGroup : public Component {
public:
    static void Describe(Type<ToggleGroup>& type);

    bool allowsNone = false;  // a finger may switch off the last one

    /// Those that are on, in the order in which they joined.
    std::vector<Toggle*> ActiveToggles() const;

private:
    std::vector<Ref<Toggle>> _toggles;
    friend class Toggle;
};

/// On or off. `OnValueChanged` is raised at once, and only on a real change, whether
/// by a finger or by code. What is set while it is hidden stays.
class Toggle : public Control, public IPointerClick {
public:
    using Base = Control;
    static void Describe(Type<Toggle>& type);

    Event<bool> OnValueChanged;

    bool IsOn() const { return _isOn; }
    void SetOn(bool isOn);
    /// Without telling anybody.
    void SetOnSilently(bool isOn);
    ToggleGroup* Group() const { return _group.Get(); }
    void SetGroup(ToggleGroup* group);

    void OnPointerClick(const PointerEvent& event) override;
    void OnCreate() override;
    void OnEnable() override;

private:
    void Join();
    void Show();
    void Report();

    bool _isOn = false;
    Ref<ToggleGroup> _group;
    Ref<SceneObject> _mark;  // shown while it is on
    Ref<SceneObject> _offMark;
    Operation _changed;
};

}  // namespace Kite
