#pragma once

#include <memory>
#include <vector>

#include "engine/graphics/Bounds.h"
#include "engine/graphics/Graphics.h"
#include "engine/graphics/Particles.h"
#include "engine/graphics/Shapes.h"

namespace Kite {

/// Trees, rocks or houses strewn over the land of the `TerrainRenderer` at or above
/// its object, always in the same places. Those of one square are joined into one mesh, which is
/// kept only while a camera is near: a whole forest would fill the memory.
///
///     <LandCover meshes="Props/Fir, Props/Oak" distance="45" size="900" amount="0.5" highest="500"/>
///
/// With simpler meshes in `fromAfar`, woods can be seen from much further away.
class LandCover : public VisibleComponent {
public:
    using Base = VisibleComponent;
    void Show(Frame& frame) override;
    static void Describe(Type<LandCover>& type);

private:
    using Meshes = std::vector<std::shared_ptr<const Mesh>>;
    struct Thing {
        std::size_t kind;  // which of the meshes
        Vector3 place;
        float turn, scale;
        bool isShaded;
    };
    struct Square {
        std::vector<Thing> things;
        Bounds box;  // around them, near or far, so that they change at one distance
        std::unique_ptr<Mesh> near, far;

        std::unique_ptr<Mesh> Join(const Meshes& meshes) const;
    };

    void Strew(const Vector3& toSun);
    void Show(Frame& frame, const Meshes& meshes, std::unique_ptr<Mesh> Square::* joined, float from, float to);

    Meshes _meshes;                  // any of them
    Meshes _fromAfar;                // how those look from there, in the same order
    float _near = 1700;              // metres, from which on that is enough
    float _distance = 50;            // metres from one to the next
    float _size = 500, _amount = 1;  // of the spots where they stand, see SpotAt; 1 is everywhere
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
