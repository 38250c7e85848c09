#pragma once

#include "core/Namespaces.h"

namespace Corvane::Falvora::UI {

class UISettingsLanguage;

/// One language that the player can choose, under its own name.
class UILanguageItem : public Component {
public:
    static void Describe(Type<UILanguageItem>& type);

    void OnClick();
    /// As the texts call it; empty if there are none in it.
    std::string GetLanguage() const;
    void SetSelection(bool selection);
    const std::string& LocalizeName() const;

    void OnValidate() override;

private:
    std::string _languageCode;
    Ref<Text> _name;
    Ref<Image> _selection;
    Ref<UISettingsLanguage> _settings;  // by default the one above it
    Color _selectedColor;
};

}  // namespace Corvane::Falvora::UI
