/*
 * Gives access to maps, upgrade points and shop offers from the static data. Maps are read from
 * the game data on each call, whereas upgrade points and offers need Initialize to build their
 * indexes first.
 */
#include "data/tables/MapsTable.h"
#include "data/tables/ShopOfferTable.h"
#include "data/tables/UpgradePointsTable.h"

namespace Corvane::Falvora::Services {

const Dictionary<int, Map>& MapsTable::MapTemplates() const {
    // Lets the method return a reference that stays valid even while there is no game data.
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
    for (auto& [key, map] : MapTemplates()) maps.push_back(map);
    return maps;
}

void UpgradePointsTable::Initialize() {
    for (auto& [key, points] : _staticServer.UpgradePoints()) {
        // Turns the lists round: points 3 with groups 10 and 11 give 10 -> 3 and 11 -> 3.
        for (int group : points->GroupKeys) _groupToPoints[group] = key;
    }
    SetInitialized();
}

std::shared_ptr<const UpgradePoints> UpgradePointsTable::GetPoints(int pointsId) const {
    return _staticServer.UpgradePoints().At(pointsId);
}

std::shared_ptr<const UpgradePoints> UpgradePointsTable::TryGetPoints(int pointsId) const {
    auto* points = _staticServer.UpgradePoints().Find(pointsId);
    return points ? *points : nullptr;
}

std::shared_ptr<const UpgradePoints> UpgradePointsTable::GetPointsByGroup(int itemGroupId) const {
    const int* key = _groupToPoints.Find(itemGroupId);
    return key ? GetPoints(*key) : nullptr;
}

void ShopOfferTable::Initialize() {
    if (const StaticGameData* data = _staticServer.GameData()) {
        // Add throws for a key that is there already, so each RewardKey may occur only once.
        for (auto& offer : data->ItemOffersData) OfferDataPerKey.Add(offer->RewardKey, offer);
    }
    SetInitialized();
}

}  // namespace Corvane::Falvora::Services
