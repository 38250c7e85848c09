/*
 * Marks the entry of the current language on start and moves the mark when another is clicked.
 * LanguageSettings has the last word: the entry is shown as current only if it accepts the
 * language.
 */
#include "ui/hangar/settings/UISettingsLanguage.h"

#include "core/settings/LanguageSettings.h"
#include "engine/base/Text.h"
#include "engine/keeping/Localization.h"
#include "engine/ui/Text.h"

namespace Corvane::Falvora::UI {

void UISettingsLanguage::Describe(Type<UISettingsLanguage>& type) {
    type.Fields<&UISettingsLanguage::_description, &UISettingsLanguage::_items>();
}

void UISettingsLanguage::OnValidate() {
    // A list that already has entries is kept as it is.
    if (!_items.empty()) return;
    for (UILanguageItem* item : Object().GetAllBelow<UILanguageItem>()) _items.push_back(item);
}

void UISettingsLanguage::OnStart() {
    for (auto& item : _items) {
        item->SetSelection(false);
        if (item->GetLanguage() == Localization::Current().CurrentLanguage()) ShowAsCurrent(*item);
    }
}

void UISettingsLanguage::SelectLanguage(UILanguageItem& item) {
    for (auto& other : _items) other->SetSelection(false);
    // Chosen before ShowAsCurrent translates the description, so that text comes in the new
    // language.
    if (LanguageSettings::Choose(item.GetLanguage())) ShowAsCurrent(item);
}

void UISettingsLanguage::ShowAsCurrent(UILanguageItem& item) {
    _description->SetText(FormatText(Translate("UILanguageDescription"), item.LocalizeName()));
    item.SetSelection(true);
}

}  // namespace Corvane::Falvora::UI
