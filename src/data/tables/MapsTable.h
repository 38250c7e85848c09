#pragma once

#include "core/Initializable.h"
#include "data/IStaticDataAccessor.h"
#include "data/StaticGameData.h"

namespace Corvane::Falvora::Services {

/// The battle maps. They can be looked up as soon as the game data is there.
class MapsTable : public Initializable {
public:
    explicit MapsTable(IStaticDataAccessor& staticServer) : _staticServer(staticServer) {}
    void Initialize() override { SetInitialized(); }

    const Dictionary<int, Map>& MapTemplates() const;
    bool HasMap(int key) const { return MapTemplates().Contains(key); }
    /// Throws KeyNotFoundError.
    const Map& GetMapData(int key) const;
    std::vector<Map> GetAllAvailableMaps() const;

private:
    IStaticDataAccessor& _staticServer;
};

}  // namespace Corvane::Falvora::Services
