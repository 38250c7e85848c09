#pragma once

#include <string>

#include "engine/ui/Control.h"
#include "engine/ui/PointerSystem.h"
#include "engine/ui/Text.h"

namespace Kite {

/// One line that the player can write. A finger selects it; Enter, Back or a finger
/// elsewhere ends the edit. Text written by code raises no event, and neither does
/// hiding the field.
///
///     <TextField label="Name" placeholder="Hint" limit="12"/>
class TextField : public Control, public ISelectable {
public:
    using Base = Control;
    static void Describe(Type<TextField>& type);

    Event<const std::string&> OnValueChanged;  // with every keystroke
    Event<const std::string&> OnEndEdit;

    const std::string& GetText() const { return _text; }
    void SetText(std::string_view text);
    /// The player keeps it, works on it, or simply types something else in its place.
    void Suggest(std::string_view text);
    bool IsEditing() const { return _isEditing; }

    void OnSelect() override;
    void OnDeselect() override;
    void OnPointerDown(const PointerEvent& event) override;
    void OnEnable() override;
    void OnFrame() override;
    void OnDisable() override;

private:
    void Write(std::string_view text);
    void Erase(std::size_t at);
    void Changed();
    void Show();
    void ShowCaret();
    void StopEditing();

    std::string _text;
    std::u32string _characters;
    std::size_t _caret = 0;
    int _limit = 0;  // characters; 0: none
    bool _isEditing = false;
    bool _isSuggestion = false;  // the next letter replaces it all
    float _caretTime = 0;
    Ref<Text> _label;
    Ref<SceneObject> _placeholder;  // shown while the field is empty
    Ref<Graphic> _caretMark;
    Operation _endEdit;
};

}  // namespace Kite
