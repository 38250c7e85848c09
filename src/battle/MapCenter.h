#pragma once

#include <vector>

#include "core/Namespaces.h"
#include "data/VessikRoomType.h"

namespace Corvane::Falvora {

inline namespace Services {
class RoomManager;
}

inline namespace Battle {

/// Marks the middle of a map's battle area, which is round and has no upper end.
class MapCenter : public Component {
public:
    void Init(RoomManager& room);

    Vector3 Center() const { return Object().Position(); }
    float Radius() const { return _currentRadius; }

    static void Describe(Type<MapCenter>& type);

private:
    struct RadiusOverride {
        float Radius = 0;
        VessikRoomType GameMode = VessikRoomType::All;
        static void Describe(Type<RadiusOverride>& type) {
            type.Fields<&RadiusOverride::Radius, &RadiusOverride::GameMode>();
        }
    };

    float _defaultRadius = 15000;  // m
    std::vector<RadiusOverride> _radiusOverrides;
    float _currentRadius = 15000;
};

}  // namespace Battle
}  // namespace Corvane::Falvora
