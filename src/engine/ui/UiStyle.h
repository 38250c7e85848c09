#pragma once

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "engine/scene/Assets.h"
#include "engine/ui/Shapes2D.h"
#include "engine/ui/TextLayout.h"

namespace Kite {

/// How texts of one kind look.
struct TextLook {
    std::shared_ptr<Font> font;
    float size = 20;
    Color color;
    TextOutline outline;
};

/// The looks of the whole interface, from `assets/ui/Style.xml`. Templates refer to
/// them by name, so that all screens look like one game:
///
///     <Color name="Accent" value="#f3b52f"/>           color="Accent"
///     <Length name="Gap" value="12"/>                  spacing="Gap", size="240 ButtonHeight"
///     <Font name="Bold" faces="NotoSans-Bold.ttf, wqy-microhei.ttc"/>
///     <Text name="Title" font="Bold" size="34" color="Accent"/>        <Text look="Title"/>
///     <Panel name="Card" top="#1b2633" bottom="#141c26" radius="10"/>  <Image look="Card"/>
class UiStyle {
public:
    /// The style of the current world's assets; without any, a plain one.
    static const UiStyle& Current();
    static const UiStyle& Of(Assets* assets);

    /// Lets files name colours and lengths of the style wherever a colour or a number is asked for.
    static void OfferNames();

    std::optional<Color> FindColor(std::string_view name) const { return FindIn(_colors, name); }
    std::optional<float> FindLength(std::string_view name) const { return FindIn(_lengths, name); }
    std::shared_ptr<Font> FindFont(std::string_view name) const;
    std::shared_ptr<const TextLook> FindText(std::string_view name) const;
    std::shared_ptr<const PanelLook> FindPanel(std::string_view name) const;

    /// For messages.
    std::string TextNames() const;
    std::string PanelNames() const;

    UiStyle();

private:
    template <class T>
    using Named = std::map<std::string, T, std::less<>>;
    template <class T>
    static std::optional<T> FindIn(const Named<T>& entries, std::string_view name) {
        auto found = entries.find(name);
        return found == entries.end() ? std::nullopt : std::optional<T>(found->second);
    }
    void Read(const Element& entry, FieldReader& reader);

    Named<Color> _colors;
    Named<float> _lengths;
    Named<std::shared_ptr<Font>> _fonts;
    Named<std::shared_ptr<const TextLook>> _texts;
    Named<std::shared_ptr<const PanelLook>> _panels;

    friend struct AssetKind<UiStyle>;
};

template <>
struct AssetKind<UiStyle> {
    static constexpr std::string_view Extensions = ".xml";
    static std::shared_ptr<UiStyle> Read(const AssetFile& file);
};

}  // namespace Kite
