#include "ui/framework/widgets/UITabs.h"

#include <algorithm>

#include "engine/base/Log.h"

namespace Corvane::Falvora::UI {

void UITabs::Describe(Type<UITabs>& type) {
    type.Fields<&UITabs::_toggles, &UITabs::_customTabs, &UITabs::_toogleGroup>();
    type.Operations<&UITabs::OpenTab, &UITabs::OpenTabByName, &UITabs::OnTabSelected>();
}

void UITabs::OnValidate() {
    if (!_toogleGroup) _toogleGroup = Get<ToggleGroup>();
}

void UITabs::OpenTab(int tab) {
    Open(*_toggles.at(tab));
}

void UITabs::OpenTabByName(const std::string& tabName) {
    auto found = std::ranges::find_if(_toggles, [&](auto& toggle) { return toggle->Object().Name() == tabName; });
    if (found == _toggles.end()) return Log::Error("Failed to find tab " + tabName + "!");
    Open(**found);
}

void UITabs::Open(Toggle& toggle) {
    for (auto& other : _toggles) other->SetOn(false);
    toggle.SetOn(true);
    ShowContent(toggle);
}

void UITabs::OnTabSelected() {
    auto active = _toogleGroup ? _toogleGroup->ActiveToggles() : std::vector<Toggle*>();
    if (!active.empty()) ShowContent(*active.front());
}

void UITabs::ShowContent(const Toggle& toggle) {
    const std::string& name = toggle.Object().Name();
    for (auto& content : _customTabs)
        content->Object().SetActive(name.find(content->Object().Name()) != std::string::npos);
}

}  // namespace Corvane::Falvora::UI
