#include "engine/ui/UiStyle.h"

#include "engine/scene/World.h"

namespace Kite {

namespace {

constexpr std::string_view StylePath = "ui/Style";
const UiStyle* StyleBeingRead = nullptr;

struct ColorEntry {
    std::string name;
    Color value;
    static void Describe(Type<ColorEntry>& type) { type.Fields<&ColorEntry::name, &ColorEntry::value>(); }
};

struct LengthEntry {
    std::string name;
    float value = 0;
    static void Describe(Type<LengthEntry>& type) { type.Fields<&LengthEntry::name, &LengthEntry::value>(); }
};

struct FontEntry {
    std::string name;
    std::vector<std::string> faces;
    static void Describe(Type<FontEntry>& type) { type.Fields<&FontEntry::name, &FontEntry::faces>(); }
};

struct TextEntry {
    std::string name, font = "Regular";
    float size = 20;
    Color color;
    float outline = 0;
    Color outlineColor{0, 0, 0, 0.6f};
    Vector2 outlineOffset{0};
    static void Describe(Type<TextEntry>& type) {
        type.Fields<&TextEntry::name, &TextEntry::font, &TextEntry::size, &TextEntry::color, &TextEntry::outline,
                    &TextEntry::outlineColor, &TextEntry::outlineOffset>();
    }
};

struct PanelEntry {
    std::string name;
    Color top, bottom{-1, 0, 0, 0};  // negative: as the top
    float radius = 0, borderWidth = 0;
    Color border{1, 1, 1, 0};
    static void Describe(Type<PanelEntry>& type) {
        type.Fields<&PanelEntry::name, &PanelEntry::top, &PanelEntry::bottom, &PanelEntry::radius,
                    &PanelEntry::borderWidth, &PanelEntry::border>();
    }
};

template <class Entry>
Entry ReadStyleEntry(const Element& element, FieldReader& reader) {
    Entry entry;
    ReadFields(TypeOf<Entry>(), &entry, element, reader);
    if (entry.name.empty()) reader.Fail("Everything in the style has a name");
    return entry;
}

template <class Map>
std::string ListStyleNames(const Map& entries) {
    std::string names;
    for (const auto& entry : entries) names += (names.empty() ? "" : ", ") + entry.first;
    return names;
}

}  // namespace

UiStyle::UiStyle() {
    std::vector<std::string> others = {"NotoSansArabic-Regular.ttf", "wqy-microhei.ttc", "NotoSansSymbols2-Regular.ttf",
                                       "NotoSansSymbols-Regular.ttf"};
    auto family = [&](const char* first) {
        std::vector<std::string> faces = {first};
        faces.insert(faces.end(), others.begin(), others.end());
        return std::make_shared<Font>(std::move(faces));
    };
    _fonts["Regular"] = family("NotoSans-Regular.ttf");
    _fonts["Bold"] = family("NotoSans-Bold.ttf");
    _texts["Normal"] = std::make_shared<TextLook>(TextLook{_fonts["Regular"], 20, {}, {}});
}

const UiStyle& UiStyle::Of(Assets* assets) {
    if (StyleBeingRead) return *StyleBeingRead;
    if (assets && assets->Has(StylePath)) {
        if (auto style = assets->Load<UiStyle>(StylePath)) return *style;  // the assets keep it
    }
    static const UiStyle plain;
    return plain;
}

const UiStyle& UiStyle::Current() {
    return Of(World::Current().FindAssets());
}

void UiStyle::OfferNames() {
    FieldReader::namedColor = [](std::string_view name, const FieldReader& reader) {
        return Of(reader.assets).FindColor(name);
    };
    FieldReader::namedNumber = [](std::string_view name, const FieldReader& reader) {
        return Of(reader.assets).FindLength(name);
    };
}

std::shared_ptr<Font> UiStyle::FindFont(std::string_view name) const {
    return FindIn(_fonts, name).value_or(nullptr);
}

std::shared_ptr<const TextLook> UiStyle::FindText(std::string_view name) const {
    return FindIn(_texts, name).value_or(nullptr);
}

std::shared_ptr<const PanelLook> UiStyle::FindPanel(std::string_view name) const {
    return FindIn(_panels, name).value_or(nullptr);
}

std::string UiStyle::TextNames() const {
    return ListStyleNames(_texts);
}
std::string UiStyle::PanelNames() const {
    return ListStyleNames(_panels);
}

void UiStyle::Read(const Element& element, FieldReader& reader) {
    if (element.name == "Color") {
        auto entry = ReadStyleEntry<ColorEntry>(element, reader);
        _colors[entry.name] = entry.value;
    } else if (element.name == "Length") {
        auto entry = ReadStyleEntry<LengthEntry>(element, reader);
        _lengths[entry.name] = entry.value;
    } else if (element.name == "Font") {
        auto entry = ReadStyleEntry<FontEntry>(element, reader);
        _fonts[entry.name] = std::make_shared<Font>(std::move(entry.faces));
    } else if (element.name == "Text") {
        auto entry = ReadStyleEntry<TextEntry>(element, reader);
        auto font = FindFont(entry.font);
        if (!font) reader.FailValue(entry.font, "the name of a font above: " + ListStyleNames(_fonts));
        TextOutline outline{entry.outline, entry.outlineOffset, entry.outlineColor};
        _texts[entry.name] = std::make_shared<TextLook>(TextLook{font, entry.size, entry.color, outline});
    } else if (element.name == "Panel") {
        auto entry = ReadStyleEntry<PanelEntry>(element, reader);
        if (entry.bottom.r < 0) entry.bottom = entry.top;
        _panels[entry.name] = std::make_shared<PanelLook>(
            PanelLook{entry.top, entry.bottom, entry.radius, entry.borderWidth, entry.border});
    } else {
        reader.line = element.line;
        reader.FailValue(element.name, "one of Color, Length, Font, Text, Panel");
    }
}

std::shared_ptr<UiStyle> AssetKind<UiStyle>::Read(const AssetFile& file) {
    auto style = std::make_shared<UiStyle>();
    struct Reading {
        explicit Reading(const UiStyle* style) { StyleBeingRead = style; }
        ~Reading() { StyleBeingRead = nullptr; }
    } reading(style.get());
    std::string name = file.file.string();
    Element root = ParseXml(file.ReadAll(), name);
    FieldReader reader(&file.assets, name);
    for (const Element& entry : root.children) style->Read(entry, reader);
    return style;
}

}  // namespace Kite
