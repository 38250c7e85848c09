/*
 * Binds a map to its JSON keys, where "map_id" is the resource name, not the number.
 */
#include "data/tables/Map.h"

namespace Corvane::Falvora::Model {

void Map::Describe(JsonRecord<Map>& json) {
    json.Field<&Map::Key>("id");
    json.Field<&Map::Name>("name");
    json.Field<&Map::ResourceName>("map_id");
}

}  // namespace Corvane::Falvora::Model
