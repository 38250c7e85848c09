#include "engine/ui/TextField.h"

#include <cmath>
#include <utility>

#include "engine/base/Text.h"
#include "engine/input/Input.h"
#include "engine/scene/World.h"
#include "engine/ui/Image.h"
#include "engine/ui/UserInterface.h"

namespace Kite {

namespace {
constexpr float CaretBlink = 0.55f;  // seconds on, and off
constexpr float CaretWidth = 2;

bool WorksOnText(Key key) {
    using enum Key;
    return key == Backspace || key == Delete || key == Left || key == Right || key == Home || key == End;
}
}  // namespace

void TextField::Describe(Type<TextField>& type) {
    type.Fields<&TextField::_text, &TextField::_limit, &TextField::_label, &TextField::_placeholder,
                &TextField::_endEdit>();
}

void TextField::SetText(std::string_view text) {
    _text = text;
    _characters = ToCodePoints(text);
    _caret = _characters.size();
    _isSuggestion = false;
    Show();
}

void TextField::Suggest(std::string_view text) {
    SetText(text);
    _isSuggestion = !text.empty();
}

void TextField::OnEnable() {
    Base::OnEnable();
    SetText(std::string(_text));
}

void TextField::Show() {
    if (_label) {
        _label->SetMarkup(false);
        _label->SetText(_text);
    }
    if (_placeholder) _placeholder->SetActive(_text.empty() && !_isEditing);
}

// ---- the player writes ----

void TextField::OnPointerDown(const PointerEvent& event) {
    Base::OnPointerDown(event);
    if (!IsInteractable()) return;
    if (_isEditing) _isSuggestion = false;  // he points into it
    UserInterface::Of(GetWorld()).pointers.Select(&Object());
    if (!_isEditing || !_label) return;
    const Rect& rect = _label->GetRect();
    if (auto point = rect.ToLocal(event.position)) {
        _caret = _label->Layout().CharacterAt(*point - rect.LocalBox().min);
        _caretTime = 0;
    }
}

void TextField::OnSelect() {
    _isEditing = true;
    _caret = _characters.size();
    _caretTime = 0;
    if (Input* input = UserInterface::Of(GetWorld()).GetInput()) input->WantText(true);
    Show();
}

void TextField::StopEditing() {
    _isEditing = false;
    if (Input* input = UserInterface::Of(GetWorld()).GetInput()) input->WantText(false);
    if (_caretMark) _caretMark->Object().SetActive(false);
    Show();
}

void TextField::OnDeselect() {
    if (!_isEditing) return;
    StopEditing();
    Ref<TextField> self(this);
    std::string text = _text;
    _endEdit(text);
    if (!self.IsDestroyed()) OnEndEdit(text);
}

void TextField::OnDisable() {
    Base::OnDisable();
    if (_isEditing) StopEditing();
}

void TextField::Write(std::string_view text) {
    if (std::exchange(_isSuggestion, false)) {
        _characters.clear();
        _caret = 0;
    }
    for (char32_t character : ToCodePoints(text)) {
        if (character < U' ' || character == 0x7F) continue;
        if (_limit > 0 && _characters.size() >= std::size_t(_limit)) break;
        _characters.insert(_characters.begin() + std::ptrdiff_t(_caret++), character);
    }
    Changed();
}

void TextField::Erase(std::size_t at) {
    if (at >= _characters.size()) return;
    _characters.erase(at, 1);
    if (_caret > at) --_caret;
    Changed();
}

void TextField::Changed() {
    std::string text = ToUtf8(_characters);
    if (text == _text) return;
    _text = std::move(text);
    Show();
    OnValueChanged(_text);
}

void TextField::OnFrame() {
    if (!_isEditing) return;
    UserInterface& interface = UserInterface::Of(GetWorld());
    Input* input = interface.GetInput();
    if (!input) return;
    bool isDone = input->TakeBack();
    for (const Keystroke& stroke : input->Keystrokes()) {
        _caretTime = 0;
        if (WorksOnText(stroke.key)) _isSuggestion = false;
        switch (stroke.key) {
            case Key::Backspace:
                if (_caret > 0) Erase(_caret - 1);
                break;
            case Key::Delete:
                Erase(_caret);
                break;
            case Key::Left:
                _caret -= _caret > 0;
                break;
            case Key::Right:
                _caret += _caret < _characters.size();
                break;
            case Key::Home:
                _caret = 0;
                break;
            case Key::End:
                _caret = _characters.size();
                break;
            case Key::Enter:
            case Key::KeypadEnter:
                isDone = true;
                break;
            default:
                if (!stroke.text.empty()) Write(stroke.text);
        }
        if (isDone || !_isEditing) break;
    }
    if (isDone && _isEditing) return interface.pointers.Select(nullptr);
    ShowCaret();
}

void TextField::ShowCaret() {
    if (!_label || !_isEditing) return;
    if (!_caretMark) {
        SceneObject& object = GetWorld().Create("Caret", &_label->Object());
        Image& mark = object.Add<Image>();
        mark.isTouchable = false;
        mark.GetRect().SetAnchors(Vector2(0), Vector2(0));
        mark.GetRect().SetPivot(Vector2(0.5f, 0));
        _caretMark = &mark;
    }
    const TextLayout& layout = _label->Layout();
    Rect& rect = _caretMark->GetRect();
    rect.SetSize({CaretWidth, layout.CaretHeight()});
    rect.SetAnchoredPosition(layout.CaretAt(_caret));
    _caretMark->SetColor(_label->GetColor());
    _caretMark->Object().SetActive(std::fmod(_caretTime, 2 * CaretBlink) < CaretBlink);
    _caretTime += Time::UnscaledDelta();
}

}  // namespace Kite
