#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/graphics/HeightMap.h"

namespace Kite {

/// Land written down instead of painted:
///
///     <Land size="12000 12000" points="193" seed="4" height="800">
///         <Hill at="1500 -800" radius="900" height="350"/>
///         <Cut points="-3000 0, 0 400, 2500 3000" width="300" height="-20"/>
///         <Flat at="0 2000" size="200 1600" turn="30" height="12"/>
///     </Land>
struct Land {
    struct Hill {  // or a valley, below 0
        Vector2 at{0};
        float radius = 500, height = 200;
        float top = 0;  // how much of the radius is level
        static void Describe(Type<Hill>& type);
    };
    struct Cut {  // a valley, fjord or canyon along a way; it never raises the land
        std::vector<Vector2> points;
        float width = 300, height = -30;  // of its floor
        float border = 500;               // the sides rise over so many metres
        static void Describe(Type<Cut>& type);
    };
    struct Flat {  // for runways and towns
        Vector2 at{0}, size{200};
        float turn = 0, height = 10, border = 250;  // the land rises to its own height over the border
        static void Describe(Type<Flat>& type);
    };

    std::string picture;  // of heights, beside the file; instead of what the numbers say
    Vector2 size{10000};
    int points = 129;  // along each side
    int seed = 1;
    float height = 800;      // from the sea to the highest mountains, about
    float depth = 80;        // of the sea around
    float breadth = 3500;    // metres from mountain to mountain
    float sharpness = 0.5f;  // 0 rolling hills, 1 ridges
    float land = 0.6f;       // how much of the map rises out of the sea; 1 has no coast
    float bend = 0;          // metres by which coasts and ridges wind
    float steps = 0;         // metres from terrace to terrace; 0 has none
    std::vector<Hill> hills;
    std::vector<Cut> cuts;
    std::vector<Flat> flats;

    std::shared_ptr<HeightMap> Build() const;
    static void Describe(Type<Land>& type);
};

}  // namespace Kite
