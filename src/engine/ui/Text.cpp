#include "engine/ui/Text.h"

#include "engine/keeping/Localization.h"
#include "engine/ui/UserInterface.h"

namespace Kite {

void Text::Describe(Type<Text>& type) {
    type.Field<&Text::_lookName>("look");
    type.Fields<&Text::_text, &Text::_term, &Text::_font, &Text::_size, &Text::_smallestSize, &Text::_lineSpacing,
                &Text::_align, &Text::_wraps>();
    type.Field<&Text::_hasMarkup>("markup");
    type.Fields<&Text::_outline>();
}

void TextOutline::ReadFrom(std::string_view text, FieldReader& reader) {
    ReadNumbers(&width, 1, text, reader);
}

void Text::LookName::ReadFrom(std::string_view text, FieldReader& reader) {
    const UiStyle& style = UiStyle::Of(reader.assets);
    look = style.FindText(text);
    if (!look) reader.FailValue(text, "a text of the style; there are " + style.TextNames());
}

void Text::FontName::ReadFrom(std::string_view text, FieldReader& reader) {
    font = UiStyle::Of(reader.assets).FindFont(text);
    if (!font) reader.FailValue(text, "a font of the style");
}

void Text::OnValidate() {
    if (const auto look = std::exchange(_lookName.look, nullptr)) {
        if (!_font.font) _font.font = look->font;
        if (_size == 0) _size = look->size;
        if (!_color.isGiven) _color.color = look->color;
        if (_outline.width == 0) _outline = look->outline;
    }
}

void Text::OnEnable() {
    Base::OnEnable();
    _interface = &UserInterface::Of(GetWorld());
}

// ---- what it says ----

void Text::Write(std::string_view text, std::string_view later) {
    if (text == _text && later == _later) return;
    _text = text;
    _later = later;
    ++_textChange;
    Changed();
}

void Text::CheckForChanges() {
    if (_term.empty()) return;
    if (!_interface) _interface = &UserInterface::Of(GetWorld());
    const Localization* localization = _interface->localization;
    const void* language = localization ? &localization->CurrentCode() : nullptr;
    if (_isTranslated && language == _language) return;
    _isTranslated = true;
    _language = language;
    Write(localization ? localization->Translate(_term) : _term);
}

const std::string& Text::GetText() {
    CheckForChanges();
    return _text;
}

void Text::SetText(std::string_view text, std::string_view later) {
    _term.clear();
    Write(text, later);
}

void Text::SetTerm(std::string_view term) {
    if (term == _term) return;
    _term = term;
    _isTranslated = false;
    CheckForChanges();
}

// ---- how it looks ----

void Text::SetFontSize(float size) {
    if (size == _size) return;
    _size = size;
    ++_textChange;
    Changed();
}

void Text::SetAlign(Alignment align) {
    if (align == _align) return;
    _align = align;
    ++_textChange;
    Changed();
}

void Text::SetMarkup(bool hasMarkup) {
    if (hasMarkup == _hasMarkup) return;
    _hasMarkup = hasMarkup;
    ++_textChange;
    Changed();
}

void Text::SetLook(const TextLook& look) {
    _font.font = look.font;
    _size = look.size;
    _outline = look.outline;
    SetColor(look.color);
    ++_textChange;
    Changed();
}

void Text::SetLook(std::string_view nameInStyle) {
    if (auto look = UiStyle::Current().FindText(nameInStyle)) SetLook(*look);
}

TextStyle Text::Style() const {
    TextStyle style;
    style.font = _font.font ? _font.font : UiStyle::Current().FindFont("Regular");
    style.size = _size > 0 ? _size : UiStyle::Current().FindText("Normal")->size;
    style.smallestSize = _smallestSize;
    style.lineSpacing = _lineSpacing;
    style.align = _align.horizontal;
    style.verticalAlign = _align.vertical;
    style.wraps = _wraps;
    style.hasMarkup = _hasMarkup;
    return style;
}

const TextLayout& Text::Layout() {
    CheckForChanges();
    Vector2 size = GetRect().Size();
    if (_laidOutChange != _textChange || _laidOutFor != size) {
        _laidOutChange = _textChange;
        _laidOutFor = size;
        TextStyle style = Style();
        if (size.x == 0) style.wraps = false;  // a text without a width of its own stands around its anchor
        _layout.Lay(WholeText(), style, size);
    }
    return _layout;
}

Box2D Text::LettersBox() {
    constexpr float LineMargin = 0.3f;  // of the font's size
    const TextLayout& layout = Layout();
    const Box2D place = GetRect().LocalBox();
    const Vector2 share(_align.Share(0), _align.Share(1));
    const Vector2 middle = place.min + (place.Size() - layout.Size()) * share + layout.Size() / 2.0f;
    const Vector2 size = layout.Size() - Vector2(0, 2 * LineMargin * layout.FontSize());
    return {middle - size / 2.0f, middle + size / 2.0f};
}

float Text::PreferredSize(int axis) {
    CheckForChanges();
    float width = axis == 0 || !_wraps ? TextLayout::Unlimited : GetRect().Width();
    Preferred& preferred = _preferred[axis];
    if (preferred.change != _textChange || preferred.forWidth != width) {
        TextStyle style = Style();
        style.smallestSize = 0;
        TextLayout layout;
        layout.Lay(WholeText(), style, {width, TextLayout::Unlimited});
        preferred = {layout.Size()[axis], width, _textChange};
    }
    return preferred.size;
}

void Text::Build(DrawList2D& shape, Vector2, float pixelsPerUnit) {
    Layout().Draw(shape, GetColor(), _outline, pixelsPerUnit);
}

}  // namespace Kite
