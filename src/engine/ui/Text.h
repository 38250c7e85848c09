#pragma once

#include <string>

#include "engine/ui/Graphic.h"
#include "engine/ui/Layout.h"
#include "engine/ui/UiStyle.h"

namespace Kite {

class UserInterface;

/// A text on the screen:
///
///     <Text look="Title" text="{0} km"/>
///     <Text look="Caption" term="UILaunch" align="left"/>
///
/// A term is translated, and follows the language at once, until the code writes a
/// text of its own. `look` is a text of the style file; what is given besides
/// (size, color ...) comes before it.
class Text : public Graphic, public IMeasured {
public:
    using Base = Graphic;
    static void Describe(Type<Text>& type);

    /// As shown, with its marks.
    const std::string& GetText();
    /// What follows later is unseen until then, but keeps its place, so that nothing moves as it comes.
    void SetText(std::string_view text, std::string_view later = {});
    const std::string& Term() const { return _term; }
    void SetTerm(std::string_view term);

    float FontSize() const { return Style().size; }
    void SetFontSize(float size);
    void SetAlign(Alignment align);
    void SetLook(const TextLook& look);
    void SetLook(std::string_view nameInStyle);
    /// Off: marks such as <color=red> show as they are. For what players have typed.
    void SetMarkup(bool hasMarkup);

    /// As it stands in its rectangle now.
    const TextLayout& Layout();
    /// Around its letters, without the room that a line keeps above and below them; in the object's own space.
    Box2D LettersBox();
    float PreferredSize(int axis) override;

    void CheckForChanges() override;
    void OnValidate() override;
    void OnEnable() override;

protected:
    void Build(DrawList2D& shape, Vector2 size, float pixelsPerUnit) override;

private:
    struct LookName {
        std::shared_ptr<const TextLook> look;
        void ReadFrom(std::string_view text, FieldReader& reader);
    };
    struct FontName {
        std::shared_ptr<Font> font;
        void ReadFrom(std::string_view text, FieldReader& reader);
    };

    TextStyle Style() const;
    void Write(std::string_view text, std::string_view later = {});
    std::string WholeText() const { return _later.empty() ? _text : _text + HideCharacters(_later); }

    std::string _text, _later, _term;
    const void* _language = nullptr;  // in which the term was translated
    bool _isTranslated = false;
    UserInterface* _interface = nullptr;

    LookName _lookName;
    FontName _font;
    float _size = 0;  // 0, in files: the look's
    float _smallestSize = 0;
    float _lineSpacing = 1;
    Alignment _align{HorizontalAlign::Left, VerticalAlign::Middle};
    bool _wraps = true;
    bool _hasMarkup = true;
    TextOutline _outline;

    TextLayout _layout;
    Vector2 _laidOutFor{-1};
    std::uint32_t _laidOutChange = 0, _textChange = 1;
    struct Preferred {
        float size = 0, forWidth = -1;
        std::uint32_t change = 0;
    };
    Preferred _preferred[2];  // by axis
};

}  // namespace Kite
