#include "engine/ui/Toggle.h"

#include <algorithm>

namespace Kite {

void ToggleGroup::Describe(Type<ToggleGroup>& type) {
    type.Fields<&ToggleGroup::allowsNone>();
}

std::vector<Toggle*> ToggleGroup::ActiveToggles() const {
    std::vector<Toggle*> active;
    for (const auto& toggle : _toggles) {
        if (toggle && !toggle.IsDestroyed() && toggle->IsOn()) active.push_back(toggle.Get());
    }
    return active;
}

void Toggle::Describe(Type<Toggle>& type) {
    type.Field<&Toggle::_isOn>("on");
    type.Fields<&Toggle::_group, &Toggle::_mark, &Toggle::_offMark, &Toggle::_changed>();
}

void Toggle::Join() {
    if (!_group) return;
    auto& toggles = _group->_toggles;
    std::erase_if(toggles, [](const Ref<Toggle>& toggle) { return !toggle || toggle.IsDestroyed(); });
    if (std::ranges::find(toggles, Ref<Toggle>(this)) == toggles.end()) toggles.push_back(this);
}

void Toggle::OnCreate() {
    Join();
    // While all of them were still hidden, another one was chosen.
    if (_isOn && _group && _group->ActiveToggles().size() > 1) SetOn(false);
}

void Toggle::OnEnable() {
    Base::OnEnable();
    Show();
}

void Toggle::SetGroup(ToggleGroup* group) {
    if (_group) std::erase(_group->_toggles, Ref<Toggle>(this));
    _group = group;
    Join();
}

void Toggle::Show() {
    if (_mark) _mark->SetActive(_isOn);
    if (_offMark) _offMark->SetActive(!_isOn);
}

void Toggle::SetOnSilently(bool isOn) {
    if (isOn == _isOn) return;
    _isOn = isOn;
    Show();
}

void Toggle::Report() {
    Ref<Toggle> self(this);
    bool isOn = _isOn;
    _changed(isOn ? "true" : "false");
    if (!self.IsDestroyed()) OnValueChanged(isOn);
}

void Toggle::SetOn(bool isOn) {
    if (isOn == _isOn) return;
    _isOn = isOn;
    Show();
    if (isOn && _group) {
        Join();
        for (Ref<Toggle> other : std::vector(_group->_toggles)) {
            if (!other || other.Get() == this || other.IsDestroyed() || !other->_isOn) continue;
            other->SetOnSilently(false);
            other->Report();
        }
    }
    if (!IsDestroyed()) Report();
}

void Toggle::OnPointerClick(const PointerEvent&) {
    if (!IsInteractable()) return;
    bool isLastOfGroup = _isOn && _group && !_group->allowsNone;
    if (!isLastOfGroup) SetOn(!_isOn);
}

}  // namespace Kite
