/*
 * Packs small alpha pictures onto square texture pages and tells where they lie. A page fills from
 * row 0 in shelves, rows of one height that grow to the right. Add tries the pages in order and
 * opens another when none has room. Room is never given back, and textures stay at their address
 * while the list of pages grows, so a Place stays good.
 */
#include "engine/ui/GlyphAtlas.h"

#include <algorithm>

namespace Kite {

namespace {

constexpr int GapBetweenGlyphs = 1;  // or neighbours would shine through when a page is drawn smoothly
constexpr int WhiteSpotSize = 3;
constexpr int ShelfStep = 4;  // shelves of like heights share their room

}  // namespace

GlyphAtlas& GlyphAtlas::Shared() {
    static GlyphAtlas atlas;
    return atlas;
}

void GlyphAtlas::AddPage() {
    std::vector<std::uint8_t> pixels(std::size_t(PageSize) * PageSize * 4, 255);
    // Clear pixels stay white, so smoothing at a letter's edge doesn't mix in a dark colour.
    for (std::size_t i = 3; i < pixels.size(); i += 4) pixels[i] = 0;
    // WhiteSpot points to the centre of the middle pixel, so smooth sampling there meets white on
    // all sides.
    for (int y = 0; y < WhiteSpotSize; ++y) {
        for (int x = 0; x < WhiteSpotSize; ++x) pixels[(std::size_t(y) * PageSize + x) * 4 + 3] = 255;
    }
    Page page;
    page.texture = std::make_unique<Texture>(PageSize, PageSize, std::move(pixels));
    page.texture->name = "Letters" + std::to_string(_pages.size());
    page.filledTo = WhiteSpotSize + GapBetweenGlyphs;
    _pages.push_back(std::move(page));
}

const Texture* GlyphAtlas::WhitePage() {
    if (_pages.empty()) AddPage();
    return _pages.front().texture.get();
}

// Sets x and y only on success. It doesn't check the width for a new shelf; Add has done so.
bool GlyphAtlas::FindRoom(Page& page, int width, int height, int& x, int& y) {
    // Rounded up to steps of 4: a height of 13 needs a shelf of 16.
    int shelfHeight = (height + ShelfStep - 1) / ShelfStep * ShelfStep;
    for (Shelf& shelf : page.shelves) {
        if (shelf.height != shelfHeight || shelf.filledTo + width > PageSize) continue;
        x = shelf.filledTo;
        y = shelf.top;
        shelf.filledTo += width;
        return true;
    }
    if (page.filledTo + shelfHeight > PageSize) return false;
    page.shelves.push_back({page.filledTo, shelfHeight, width});
    x = 0;
    y = page.filledTo;
    page.filledTo += shelfHeight;
    return true;
}

GlyphAtlas::Place GlyphAtlas::Add(int width, int height, const std::uint8_t* alpha, int bytesPerRow) {
    int roomWidth = width + GapBetweenGlyphs, roomHeight = height + GapBetweenGlyphs;
    // An empty shape, such as a space, gets no page either. The limit of half a page means that a
    // fresh page, with 1020 rows free, always has room, so the second FindRoom below can't fail.
    if (width <= 0 || height <= 0 || roomWidth > PageSize || roomHeight > PageSize / 2) return {};
    WhitePage();

    int x = 0, y = 0;
    auto page = std::find_if(_pages.begin(), _pages.end(),
                             [&](Page& each) { return FindRoom(each, roomWidth, roomHeight, x, y); });
    if (page == _pages.end()) {
        AddPage();
        // Adding a page may move the list, so the iterator is taken anew.
        page = _pages.end() - 1;
        FindRoom(*page, roomWidth, roomHeight, x, y);
    }

    auto& pixels = page->texture->Pixels();
    for (int row = 0; row < height; ++row) {
        // Starts at the alpha byte and moves in steps of 4, leaving the colour white.
        std::uint8_t* to = &pixels[(std::size_t(y + row) * PageSize + x) * 4 + 3];
        const std::uint8_t* from = alpha + std::ptrdiff_t(row) * bytesPerRow;
        for (int column = 0; column < width; ++column) to[column * 4] = from[column];
    }
    page->texture->Changed(y, height);

    constexpr float Scale = 1.0f / PageSize;
    return {page->texture.get(), Vector2(x, y) * Scale, Vector2(x + width, y + height) * Scale};
}

}  // namespace Kite
