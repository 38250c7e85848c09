/*
 * Maps the fields shared by all items to their names in the server's data; each kind of item
 * inherits this mapping and may add its own.
 */
#include "data/definitions/BaseStaticData.h"

namespace Corvane::Falvora::Model {

void BaseStaticData::Describe(JsonRecord<BaseStaticData>& json) {
    json.Field<&BaseStaticData::Key>("key");
    json.Field<&BaseStaticData::Group>("group_key");
    json.Field<&BaseStaticData::Name>("name");
    json.Field<&BaseStaticData::PrefabName>("game_model_name");
    json.Field<&BaseStaticData::Tier>("level");
    // May be missing; the name term then stays empty and the rarity `Standart`.
    json.Field<&BaseStaticData::NameKey>("LocalizationName").IsParameter().IsOptional();
    json.Field<&BaseStaticData::Rarity>("Rarity").IsParameter().IsOptional();
}

}  // namespace Corvane::Falvora::Model
