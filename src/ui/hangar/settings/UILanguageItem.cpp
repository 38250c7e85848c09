/*
 * Shows one language entry and passes its click to the language tab, which decides whether the
 * choice holds and then sets the selection on the entry.
 */
#include "ui/hangar/settings/UILanguageItem.h"

#include "engine/keeping/Localization.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/hangar/settings/UISettingsLanguage.h"

namespace Corvane::Falvora::UI {

void UILanguageItem::Describe(Type<UILanguageItem>& type) {
    using Self = UILanguageItem;
    type.Fields<&Self::_languageCode, &Self::_name, &Self::_selection, &Self::_settings, &Self::_selectedColor>();
    type.Operations<&Self::OnClick>();
}

void UILanguageItem::OnValidate() {
    // Fills a gap only: a tab that is already assigned stays.
    if (!_settings) _settings = Object().GetAbove<UISettingsLanguage>();
}

void UILanguageItem::OnClick() {
    _settings->SelectLanguage(*this);
}

std::string UILanguageItem::GetLanguage() const {
    return Localization::Current().LanguageName(_languageCode);
}

void UILanguageItem::SetSelection(bool selection) {
    _selection->Object().SetActive(selection);
    _name->SetColor(selection ? _selectedColor : Color());
}

// Read from the label, so the tab's description spells the language just as the entry does.
const std::string& UILanguageItem::LocalizeName() const {
    return _name->GetText();
}

}  // namespace Corvane::Falvora::UI
