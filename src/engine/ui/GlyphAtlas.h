#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "engine/base/Math.h"
#include "engine/graphics/Texture.h"

namespace Kite {

/// The pages on which all drawn letters stand, white with the shape in the alpha.
/// Plain coloured areas use the white spot of the first page, so that panels and
/// their texts go to the renderer as one piece.
class GlyphAtlas {
public:
    struct Place {
        const Texture* page = nullptr;
        Vector2 uvMin{0}, uvMax{0};
    };

    static GlyphAtlas& Shared();

    /// Copies a shape of one byte a pixel onto a page. Too large a shape gives no page.
    Place Add(int width, int height, const std::uint8_t* alpha, int bytesPerRow);

    const Texture* WhitePage();
    Vector2 WhiteSpot() const { return Vector2(1.5f / PageSize); }

    static constexpr int PageSize = 1024;

private:
    struct Shelf {
        int top, height, filledTo;
    };
    struct Page {
        std::unique_ptr<Texture> texture;
        std::vector<Shelf> shelves;
        int filledTo = 0;
    };

    static bool FindRoom(Page& page, int width, int height, int& x, int& y);
    void AddPage();

    std::vector<Page> _pages;
};

}  // namespace Kite
