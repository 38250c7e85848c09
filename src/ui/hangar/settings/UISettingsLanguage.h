#pragma once

#include "ui/hangar/settings/UILanguageItem.h"

namespace Corvane::Falvora::UI {

/// The tab of the languages. The game speaks the chosen one at once, and from then on.
class UISettingsLanguage : public Component {
public:
    static void Describe(Type<UISettingsLanguage>& type);

    /// One that the game doesn't speak changes nothing, and leaves no entry selected.
    void SelectLanguage(UILanguageItem& item);

    void OnValidate() override;
    void OnStart() override;

private:
    void ShowAsCurrent(UILanguageItem& item);

    Ref<Text> _description;
    std::vector<Ref<UILanguageItem>> _items;  // by default all below it
};

}  // namespace Corvane::Falvora::UI
