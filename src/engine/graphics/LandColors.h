#pragma once

#include <utility>
#include <vector>

#include "engine/base/Math.h"
#include "engine/scene/Type.h"

namespace Kite {

/// Whether a place lies in one of the spots that cover about so much of the land,
/// from 0 to 1 at their edges. The same numbers give the same spots everywhere:
/// woods stand where the ground is coloured for them.
float SpotAt(const Vector3& place, float size, float amount);

/// What the land is coloured with.
struct LandColors {
    struct Band {
        float height = 0;  // the colour at this height; between bands they blend
        Color color;
        static void Describe(Type<Band>& type);
    };
    struct Patch {  // woods, fields, bare rock: spots of their own colour
        Color color;
        float size = 400, amount = 0.4f;  // metres across, and the share of the land
        float lowest = 5, highest = 500;
        bool hasEdge = false;  // a clean one, as plants have that keep together; else it blends with what is around
        static void Describe(Type<Patch>& type);
    };
    std::vector<Band> bands;           // from low to high
    std::vector<Patch> patches;        // the later ones lie over the earlier
    Color cliff{0.45f, 0.41f, 0.38f};  // where it is steep
    float steepFrom = 0.75f;           // the upward part of the slope's normal at which cliffs begin
    bool hasSea = true;                // what lies below 0 is under water
    float variety = 0.06f;             // how much neighbouring places differ in brightness
    float layers = 0;                  // how clearly rock lies in layers, 0 to 1
    float gullies = 0;                 // how steep the cliffs may be for lines of snow or sand to run down them

    static LandColors Temperate();
    static LandColors Desert();
    static LandColors Arctic();

    struct Choice {
        Color ground, plants, rock;
    };
    /// What the land has there, whether it is bare, overgrown or steep.
    Choice At(const Vector3& point) const;
    /// Above 0 there is rock.
    float SteepnessAt(const Vector3& point, const Vector3& normal) const;
    /// Above 0 it is overgrown, with one of the patches that have an edge.
    float GrowthAt(const Vector3& point) const;
    static void Describe(Type<LandColors>& type);

private:
    /// Those that grow there best, if any grow on this land, and how deep within their spot the place lies.
    std::pair<const Patch*, float> PlantsAt(const Vector3& point) const;
    Color GroundAt(const Vector3& point) const;
};

}  // namespace Kite
