#pragma once

#include <memory>

namespace Kite {

class HeightMap;
class Mesh;

/// A component that has a mesh, such as a model, and lends it to the collider beside it.
class IMeshSource {
public:
    virtual ~IMeshSource() = default;
    virtual std::shared_ptr<const Mesh> GetMesh() const = 0;
};

/// A component that has the scene's land and lends it to the collider beside it.
class ILandSource {
public:
    virtual ~ILandSource() = default;
    virtual std::shared_ptr<const HeightMap> GetLand() const = 0;
};

}  // namespace Kite
