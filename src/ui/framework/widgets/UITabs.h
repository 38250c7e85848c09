#pragma once

#include <string>
#include <vector>

#include "core/Namespaces.h"
#include "engine/ui/Rect.h"
#include "engine/ui/Toggle.h"

namespace Corvane::Falvora::UI {

/// A strip of tabs. A tab shows those contents whose names are part of its own: "GunsTab" shows "Guns" and "Tab". The
/// toggles' changes are bound to `OnTabSelected`.
class UITabs : public Component {
public:
    static void Describe(Type<UITabs>& type);

    void OpenTab(int tab);
    void OpenTabByName(const std::string& tabName);
    void OnTabSelected();
    const std::vector<Ref<Rect>>& GetListCustomTabs() const { return _customTabs; }

    void OnValidate() override;
    void OnStart() override { OnTabSelected(); }

private:
    void Open(Toggle& toggle);
    void ShowContent(const Toggle& toggle);

    std::vector<Ref<Toggle>> _toggles;
    std::vector<Ref<Rect>> _customTabs;
    Ref<ToggleGroup> _toogleGroup;
};

}  // namespace Corvane::Falvora::UI
