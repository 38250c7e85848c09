#pragma once

#include <vector>

#include "engine/base/Math.h"
#include "engine/graphics/Particles.h"
#include "engine/graphics/Sprites.h"

namespace Kite {

struct TrailSettings {
    float lifetime = 2;       // seconds that a place in it can be seen
    float pointDistance = 2;  // metres between its places; shorter is rounder
    Curve widthOverLife;      // from its head (0) to its end (1); without keys even
    float width = 1;
    LifeColors colorOverLife;
    Color color;
    bool isAdditive = false;
};

/// The ribbon that something leaves behind in the air.
class Trail {
public:
    /// Moves the head there. While it isn't emitting, the rest fades and the next head starts anew, as it does after a
    /// jump to another place.
    void Step(float seconds, const Vector3& head, bool isEmitting, const TrailSettings& settings);
    void Clear();

    bool IsEmpty() const { return _points.empty(); }

    void Show(std::vector<Ribbon>& ribbons, std::vector<RibbonPoint>& points, const TrailSettings& settings,
              int layer) const;

private:
    struct Point {
        Vector3 position;
        float age;
        bool isBreak;  // nothing between this point and the older one
    };
    std::vector<Point> _points;  // oldest first; the last is the head
    bool _wasEmitting = false;
};

}  // namespace Kite
