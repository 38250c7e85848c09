/*
 * Turns lines of text into placed letters and letters into pictures. Shape answers from two caches
 * or has ShapeNow cut the line into runs of one face, direction and script; ShapeRun sends each
 * run through HarfBuzz and collects widths for size 1. Draw takes a glyph number from such a run,
 * renders it with FreeType and puts it on the shared GlyphAtlas. Both ways go through OpenFace,
 * which loads a face on first use. Caches, faces and the HarfBuzz buffer have no lock, so calls
 * must come one at a time.
 */
#include "engine/ui/Font.h"

#include <fribidi.h>
#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_OUTLINE_H
#include FT_STROKER_H
#include <hb-ot.h>
#include <hb.h>

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <map>

#include "engine/base/Log.h"

namespace Kite {

namespace {

// Counts for _recent alone; with as many in _older, a font holds up to 2048 shaped lines.
constexpr std::size_t MostRecentLines = 1024;
constexpr float StepsPerPixel = 4;  // sizes, shifts and outlines are told apart by quarters
// No character below it runs from right to left, so a Latin, Greek or Cyrillic line can skip the
// direction analysis.
constexpr char32_t FirstRightToLeft = 0x590;

// Started by the first call. A failed start stays null for the whole run, and OpenFace then treats
// the faces as missing.
FT_Library FontLibrary() {
    static FT_Library library = [] {
        FT_Library made = nullptr;
        if (FT_Init_FreeType(&made) != 0) Log::Error("The font library can't start.");
        return made;
    }();
    return library;
}

/// Every font file of the system by its name.
const std::map<std::string, std::string, std::less<>>& InstalledFontFiles() {
    // The folders are walked once, so fonts installed later stay unseen until a restart. If two
    // files share a name, emplace keeps the first one met.
    static const auto files = [] {
        std::map<std::string, std::string, std::less<>> found;
        for (const char* folder : {"/usr/share/fonts", "/usr/local/share/fonts"}) {
            std::error_code error;
            auto options = std::filesystem::directory_options::skip_permission_denied;
            // A missing folder sets the error and is passed over. An error from is_regular_file
            // doesn't end the walk, because increment overwrites it before the condition is read
            // again.
            for (std::filesystem::recursive_directory_iterator at(folder, options, error), end; !error && at != end;
                 at.increment(error)) {
                if (at->is_regular_file(error)) found.emplace(at->path().filename().string(), at->path().string());
            }
        }
        return found;
    }();
    return files;
}

// Spaces, joiners, variation selectors and marks belong with the letter before them. If FaceFor
// picked a face for them afresh, a mark could land in another face than its letter, and the split
// run would keep HarfBuzz from combining the two.
bool JoinsItsNeighbours(char32_t character) {
    if (character == U' ' || character == 0xA0 || character == 0x200C || character == 0x200D) return true;
    if (character >= 0xFE00 && character <= 0xFE0F) return true;
    return hb_unicode_general_category(hb_unicode_funcs_get_default(), character) ==
           HB_UNICODE_GENERAL_CATEGORY_NON_SPACING_MARK;
}

/// The direction of every character as a level: even from left to right, odd from right to left.
bool FindDirections(std::u32string_view line, std::vector<FriBidiLevel>& levels) {
    levels.assign(line.size(), 0);
    // Without such a character the zero levels are already right, and the paragraph runs from left
    // to right.
    if (std::none_of(line.begin(), line.end(), [](char32_t c) { return c >= FirstRightToLeft; })) return false;

    auto length = FriBidiStrIndex(line.size());
    auto* characters = reinterpret_cast<const FriBidiChar*>(line.data());
    std::vector<FriBidiCharType> types(line.size());
    std::vector<FriBidiBracketType> brackets(line.size());
    fribidi_get_bidi_types(characters, length, types.data());
    fribidi_get_bracket_types(characters, length, types.data(), brackets.data());
    // Neutral on entry: FriBidi then takes the direction from the first strong character and
    // writes it back here.
    FriBidiParType direction = FRIBIDI_PAR_ON;
    // Zero means failure, and the levels may be half written; they are reset so that the line
    // still comes out, from left to right.
    if (!fribidi_get_par_embedding_levels_ex(types.data(), brackets.data(), length, &direction, levels.data())) {
        levels.assign(line.size(), 0);
        return false;
    }
    return FRIBIDI_IS_RTL(direction);
}

}  // namespace

// One font file opened twice: by FreeType for drawing and by HarfBuzz for shaping. Both handles
// are null until OpenFace succeeds.
struct Font::Face {
    std::string file;
    // Set by the first try even if it fails, so a missing file is looked up and logged once.
    bool isOpened = false;
    FT_Face drawn = nullptr;
    hb_font_t* shaped = nullptr;
    // With 1000 units to the em it is 0.001, and an advance of 600 units becomes 0.6.
    float unit = 1;  // one font unit for size 1

    explicit Face(std::string name) : file(std::move(name)) {}
    ~Face() {
        if (shaped) hb_font_destroy(shaped);
        if (drawn) FT_Done_Face(drawn);
    }
    // A face that isn't open has no characters, so callers open it first.
    bool Has(char32_t character) const {
        hb_codepoint_t glyph = 0;
        return shaped && hb_font_get_nominal_glyph(shaped, character, &glyph);
    }
};

Font::Font(std::vector<std::string> faceFiles) {
    for (std::string& file : faceFiles) _faces.push_back(std::make_unique<Face>(std::move(file)));
    // The first face is opened at once for its measures; the others wait until a character needs
    // them. Without it the defaults 0.8 and 0.2 stay.
    if (Face* face = _faces.empty() ? nullptr : OpenFace(0)) {
        _ascent = float(face->drawn->ascender) * face->unit;
        // FreeType counts the descender downwards as negative: -500 of 2000 units gives 0.25.
        _descent = -float(face->drawn->descender) * face->unit;
    }
}

// Stands here because destroying the faces needs the full Face, which the header only declares.
Font::~Font() = default;

void* Font::Library() {
    return FontLibrary();
}

// Gives null for a face that can't be used, on the first call and on later ones. The index must
// lie within _faces.
Font::Face* Font::OpenFace(std::size_t index) {
    Face& face = *_faces[index];
    if (face.isOpened) return face.shaped ? &face : nullptr;
    face.isOpened = true;

    auto& files = InstalledFontFiles();
    auto found = files.find(face.file);
    if (found == files.end() || !FontLibrary() ||
        FT_New_Face(FontLibrary(), found->second.c_str(), 0, &face.drawn) != 0) {
        Log::Warning("The font " + face.file + " isn't installed; some texts may lack letters.");
        return nullptr;
    }
    hb_blob_t* data = hb_blob_create_from_file(found->second.c_str());
    hb_face_t* shapes = hb_face_create(data, 0);
    face.shaped = hb_font_create(shapes);
    face.unit = 1.0f / float(hb_face_get_upem(shapes));
    // HarfBuzz counts references: the font holds on to the face and the face to the file's data,
    // so just the local references end here.
    hb_face_destroy(shapes);
    hb_blob_destroy(data);
    return &face;
}

// The order of the faces is their priority, and searching opens them one by one until one fits. If
// none has the character, 0 lets the first face show its sign for a missing letter.
std::size_t Font::FaceFor(char32_t character) {
    for (std::size_t i = 0; i < _faces.size(); ++i) {
        Face* face = OpenFace(i);
        if (face && face->Has(character)) return i;
    }
    return 0;
}

bool Font::Has(char32_t character) {
    // FaceFor gives 0 both for the first face and for no face, so the face has to be asked again.
    Face* face = _faces.empty() ? nullptr : OpenFace(FaceFor(character));
    return face && face->Has(character);
}

std::shared_ptr<const ShapedText> Font::Shape(std::u32string_view line) {
    std::u32string key(line);
    if (auto found = _recent.find(key); found != _recent.end()) return found->second;

    std::shared_ptr<const ShapedText> shaped;
    // A line found among the older ones is entered into the recent ones again and so outlives the
    // next change of maps.
    if (auto found = _older.find(key); found != _older.end()) {
        shaped = found->second;
    } else {
        shaped = ShapeNow(line);
    }
    // With 1024 lines in _recent, the next new one moves them all to _older and drops what was
    // there. Callers that still hold a dropped line keep it through their pointer.
    if (_recent.size() >= MostRecentLines) {
        _older = std::move(_recent);
        _recent.clear();
    }
    _recent.emplace(std::move(key), shaped);
    return shaped;
}

std::shared_ptr<ShapedText> Font::ShapeNow(std::u32string_view line) {
    auto text = std::make_shared<ShapedText>();
    // Sized before the early return, so that even a font without faces gives a width, 0, for each
    // character.
    text->advances.resize(line.size());
    if (line.empty() || _faces.empty()) return text;

    std::vector<FriBidiLevel> levels;
    text->isRightToLeft = FindDirections(line, levels);

    hb_unicode_funcs_t* unicode = hb_unicode_funcs_get_default();
    ShapedText::Run run{};
    hb_script_t script = HB_SCRIPT_COMMON;
    for (std::uint32_t i = 0; i < line.size(); ++i) {
        hb_script_t ownScript = hb_unicode_script(unicode, line[i]);
        bool hasScript = ownScript != HB_SCRIPT_COMMON && ownScript != HB_SCRIPT_INHERITED;
        Face* current = OpenFace(run.face);
        // run.face is still the face of the character before. Keeping it requires that this face
        // really has the character; otherwise the search decides.
        bool staysInFace = i > 0 && JoinsItsNeighbours(line[i]) && current && current->Has(line[i]);
        auto face = staysInFace ? run.face : std::uint8_t(FaceFor(line[i]));
        auto level = std::uint8_t(levels[i]);

        // Digits, spaces and punctuation have no script of their own and don't end a run. In "ab,
        // жз" the comma and the space stay with the Latin letters, so the runs cover characters 0
        // to 4 and 4 to 6.
        bool isOtherScript = hasScript && script != HB_SCRIPT_COMMON && ownScript != script;
        // The first character is exempt, since the run's face and level aren't set yet and an
        // empty run would be shaped.
        if (i > 0 && (face != run.face || level != run.level || isOtherScript)) {
            run.endCharacter = i;
            ShapeRun(*text, line, std::move(run), script);
            run = {};
            run.firstCharacter = i;
            script = HB_SCRIPT_COMMON;
        }
        run.face = face;
        run.level = level;
        if (hasScript) script = ownScript;
    }
    run.endCharacter = std::uint32_t(line.size());
    ShapeRun(*text, line, std::move(run), script);
    return text;
}

void Font::ShapeRun(ShapedText& text, std::u32string_view line, ShapedText::Run run, std::uint32_t script) {
    Face* face = OpenFace(run.face);
    if (!face) return;

    // One buffer serves all fonts, which saves making one per run. Clearing it also drops
    // direction, script and language, so they are set anew each time.
    static hb_buffer_t* buffer = hb_buffer_create();
    hb_buffer_clear_contents(buffer);
    // HarfBuzz gets the whole line with the run as a range. It thus sees the neighbours, which
    // Arabic letters need to take their joined forms, and its clusters count from the start of the
    // line, as advances does.
    hb_buffer_add_utf32(buffer, reinterpret_cast<const std::uint32_t*>(line.data()), int(line.size()),
                        run.firstCharacter, int(run.endCharacter - run.firstCharacter));
    hb_buffer_set_direction(buffer, run.level % 2 ? HB_DIRECTION_RTL : HB_DIRECTION_LTR);
    hb_buffer_set_script(buffer, hb_script_t(script));
    hb_buffer_set_language(buffer, hb_language_get_default());
    hb_shape(face->shaped, buffer, nullptr, 0);

    unsigned count = 0;
    const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer, &count);
    const hb_glyph_position_t* positions = hb_buffer_get_glyph_positions(buffer, &count);
    run.glyphs.reserve(count);
    for (unsigned i = 0; i < count; ++i) {
        Vector2 offset = Vector2(positions[i].x_offset, positions[i].y_offset) * face->unit;
        float advance = float(positions[i].x_advance) * face->unit;
        run.glyphs.push_back({infos[i].codepoint, infos[i].cluster, advance, offset});
        // Added rather than set, because one character may yield several glyphs, such as a letter
        // and its mark.
        text.advances[infos[i].cluster] += advance;
    }

    // A letter that stands for several characters gives each its share, so that a caret can stand between them.
    std::vector<bool> startsLetter(run.endCharacter - run.firstCharacter);
    for (const auto& glyph : run.glyphs) startsLetter[glyph.character - run.firstCharacter] = true;
    for (std::uint32_t i = run.firstCharacter; i < run.endCharacter;) {
        std::uint32_t next = i + 1;
        while (next < run.endCharacter && !startsLetter[next - run.firstCharacter]) ++next;
        // So far the whole width stands at the first character. A letter for three characters, 0.9
        // wide, gives each 0.3, and the sum stays the same.
        float share = text.advances[i] / float(next - i);
        std::fill(text.advances.begin() + i, text.advances.begin() + next, share);
        i = next;
    }
    text.runs.push_back(std::move(run));
}

const Font::Picture& Font::Draw(int faceIndex, std::uint32_t glyph, float pixelSize, int shift, float outline) {
    float drawnSize = std::clamp(pixelSize, 1.0f, LargestDrawnSize);
    // Sizes are rounded to quarters: 17.1 gives 68 steps, so it shares the picture drawn at 17.
    auto sizeSteps = std::uint64_t(std::lround(drawnSize * StepsPerPixel));
    auto outlineSteps = std::uint64_t(std::lround(std::clamp(outline, 0.0f, 15.0f) * StepsPerPixel));
    // From the lowest bit up: 32 bits of glyph, 8 of face, 12 of size, 8 of outline and 2 of
    // shift. The clamps keep size within 640 steps and outline within 60, so neither spills into
    // its neighbour.
    std::uint64_t key = std::uint64_t(glyph) | std::uint64_t(faceIndex) << 32 | sizeSteps << 40 | outlineSteps << 52 |
                        std::uint64_t(shift & 3) << 60;
    if (auto found = _pictures.find(key); found != _pictures.end()) return found->second;

    // Entered before drawing, so a letter that fails is remembered as empty and not tried again.
    // References into this map outlast its growth, so callers may keep the result while the font
    // lives.
    Picture& picture = _pictures[key];
    picture = {};
    Face* face = OpenFace(std::size_t(faceIndex));
    if (!face) return picture;
    // In 64ths of a point; at 72 dots per inch a point is a pixel, so 68 steps become 1088, or 17
    // pixels.
    FT_Set_Char_Size(face->drawn, FT_F26Dot6(sizeSteps * 64 / std::uint64_t(StepsPerPixel)), 0, 72, 72);
    // Light hinting adjusts heights alone and leaves the quarter shifts sideways intact. Bitmaps
    // inside the font are refused, since the stroker needs outlines.
    if (FT_Load_Glyph(face->drawn, glyph, FT_LOAD_TARGET_LIGHT | FT_LOAD_NO_BITMAP) != 0) return picture;

    FT_Glyph shape = nullptr;
    // A copy apart from the face's slot, which must be freed with FT_Done_Glyph.
    if (FT_Get_Glyph(face->drawn->glyph, &shape) != 0) return picture;
    if (outlineSteps > 0) {
        FT_Stroker stroker = nullptr;
        FT_Stroker_New(FontLibrary(), &stroker);
        FT_Stroker_Set(stroker, FT_Fixed(outlineSteps * 64 / std::uint64_t(StepsPerPixel)), FT_STROKER_LINECAP_ROUND,
                       FT_STROKER_LINEJOIN_ROUND, 0);
        // Takes the outer border, which gives the letter grown and filled, and frees the shape it
        // replaces.
        FT_Glyph_StrokeBorder(&shape, stroker, false, true);
        FT_Stroker_Done(stroker);
    }
    // A quarter of a pixel is 16 64ths. The mask matches that of the key, so a shift of 5 counts
    // as 1.
    FT_Vector between{FT_Pos((shift & 3) * 16), 0};
    // On success the shape is replaced by its bitmap; on failure it stays as it was. Either way
    // one glyph is left to free below.
    if (FT_Glyph_To_Bitmap(&shape, FT_RENDER_MODE_NORMAL, &between, true) == 0) {
        auto* drawn = reinterpret_cast<FT_BitmapGlyph>(shape);
        int width = int(drawn->bitmap.width), height = int(drawn->bitmap.rows);
        picture.place = GlyphAtlas::Shared().Add(width, height, drawn->bitmap.buffer, drawn->bitmap.pitch);
        picture.offset = Vector2(drawn->left, drawn->top);
        picture.size = Vector2(width, height);
    }
    FT_Done_Glyph(shape);
    return picture;
}

}  // namespace Kite
