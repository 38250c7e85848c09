/*
 * Looks up maps in the game data afresh on each call, so maps are found as soon as the data is
 * there, and without it there are simply none.
 */
#include "data/tables/MapsTable.h"

namespace Corvane::Falvora::Services {

const Dictionary<int, Map>& MapsTable::MapTemplates() const {
    static const Dictionary<int, Map> Nothing;
    const StaticGameData* data = _staticServer.GameData();
    return data ? data->MapTemplates : Nothing;
}

const Map& MapsTable::GetMapData(int key) const {
    if (const Map* map = MapTemplates().Find(key)) return *map;
    throw KeyNotFoundError("No map with key=" + std::to_string(key) + " found.");
}

std::vector<Map> MapsTable::GetAllAvailableMaps() const {
    std::vector<Map> maps;
    // Copies each map, so the caller's list doesn't depend on the game data afterwards.
    for (auto& [key, map] : MapTemplates()) maps.push_back(map);
    return maps;
}

}  // namespace Corvane::Falvora::Services
