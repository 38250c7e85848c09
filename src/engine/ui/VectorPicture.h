#pragma once

#include <glm/mat3x3.hpp>
#include <memory>
#include <string_view>

#include "engine/graphics/Texture.h"

namespace Kite {

/// Draws icons out of shapes that are written down, so that none needs a paint
/// program. Places count from the upper left corner of the picture.
class VectorPicture {
public:
    /// `density` pixels for every unit.
    VectorPicture(Vector2 size, float density);
    ~VectorPicture();

    /// How the next shapes are drawn.
    struct Brush {
        glm::mat3 place{1};      // from the shapes' own places to the picture's; strokes grow with it
        bool isClipped = false;  // only over what is there already, whose outline stays
    };
    Brush brush;

    /// A shape in the common path language: M, L, H, V, C, Q and Z, small letters for steps from
    /// where the pen is. With a stroke only its line is drawn, that wide and round at its ends.
    /// Throws ArgumentError if the path can't be read.
    void Path(std::string_view path, Color color, float stroke = 0);
    void Circle(Vector2 center, float radius, Color color, float stroke = 0);

    std::shared_ptr<Texture> Finish();

private:
    struct Outline;
    void Fill(Outline& outline, Color color, float stroke);

    float _density;
    std::shared_ptr<Texture> _texture;
};

}  // namespace Kite
