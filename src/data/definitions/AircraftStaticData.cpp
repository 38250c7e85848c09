/*
 * Maps an aircraft's plain fields to their names in the server's data, on top of the fields that
 * all items share; the upgradable values aren't listed, as StaticItemParser reads those.
 */
#include "data/definitions/AircraftStaticData.h"

namespace Corvane::Falvora::Model {

void AircraftStaticData::Describe(JsonRecord<AircraftStaticData>& json) {
    json.Inherit<BaseStaticData>();
    // Unlike the base's name term and rarity, none of the aircraft's own fields is marked
    // optional.
    json.Field<&AircraftStaticData::RoleKey>("LocalizationRole").IsParameter();
    json.Field<&AircraftStaticData::ShortName>("ShortName").IsParameter();
    json.Field<&AircraftStaticData::Flag>("Flag").IsParameter();
    json.Field<&AircraftStaticData::Mass>("Mass").IsParameter();
    json.Field<&AircraftStaticData::RespawnCount>("RespawnCount").IsParameter();
    json.Field<&AircraftStaticData::AfterburnerCoef>("AfterburnerCoef").IsParameter();
    json.Field<&AircraftStaticData::LiftFullCoef>("LiftFullCoef").IsParameter();
    json.Field<&AircraftStaticData::SoundBarrier>("SoundBarrier").IsParameter();
    json.Field<&AircraftStaticData::HalvingAltitude>("HalvingAltitude").IsParameter();
}

}  // namespace Corvane::Falvora::Model
