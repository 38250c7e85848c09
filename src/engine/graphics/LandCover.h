#pragma once

#include <memory>
#include <vector>

#include "engine/graphics/Graphics.h"
#include "engine/graphics/Particles.h"
#include "engine/graphics/Shapes.h"

namespace Kite {

/// Trees, rocks or houses strewn over the land of the `TerrainRenderer` at or above
/// its object, always in the same places. Those of one square are joined into one mesh, which is
/// kept only while a camera is near: a whole forest would fill the memory.
///
///     <LandCover meshes="Props/Fir, Props/Oak" distance="45" size="900" amount="0.5" highest="500"/>
class LandCover : public VisibleComponent {
public:
    using Base = VisibleComponent;
    void Show(Frame& frame) override;
    static void Describe(Type<LandCover>& type);

private:
    struct Thing {
        const Mesh* mesh;
        Vector3 place;
        float turn, scale;
        bool isShaded;
    };
    struct Square {
        std::vector<Thing> things;
        Vector3 middle{0};
        std::unique_ptr<Mesh> joined;

        void Join();
    };

    void Strew(const Vector3& toSun);

    std::vector<std::shared_ptr<const Mesh>> _meshes;  // any of them
    float _distance = 50;                              // metres from one to the next
    float _size = 500, _amount = 1;                    // of the spots where they stand, see SpotAt; 1 is everywhere
    float _lowest = 5, _highest = 500;
    float _steepest = 0.85f;  // the upward part of the ground's normal there
    Vector2 _at{0};
    float _radius = 0;  // around that place alone; 0 is everywhere
    Range _scale{0.8f, 1.3f};
    float _disorder = 1;       // 0 is rows and streets
    bool _isStraight = false;  // turned by quarters, as houses are
    float _farthest = 2500;

    bool _isStrewn = false;        // that happens when it is first drawn
    std::vector<Square> _squares;  // those that have any
};

}  // namespace Kite
