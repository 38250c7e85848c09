/*
 * Gathers the JSON mappings of the item kinds, each a static `Describe` that binds fields to the
 * names the server uses. A kind first inherits the mapping of its base, so structures and air
 * defence take in the weapon's fields and through them those of every item. Only plain fields are
 * bound here; slots, upgrade levels and what follows from an item's group are filled in afterwards
 * by StaticItemParser.
 */
#include "data/definitions/AircraftStaticData.h"
#include "data/definitions/EquipmentStaticData.h"
#include "data/definitions/WeaponStaticData.h"

namespace Corvane::Falvora::Model {

// The names in quotes have to match the data, while the members may be called otherwise, as
// `PrefabName` and `Tier` are for game_model_name and level.
void BaseStaticData::Describe(JsonRecord<BaseStaticData>& json) {
    json.Field<&BaseStaticData::Key>("key");
    json.Field<&BaseStaticData::Group>("group_key");
    json.Field<&BaseStaticData::Name>("name");
    json.Field<&BaseStaticData::PrefabName>("game_model_name");
    json.Field<&BaseStaticData::Tier>("level");
    json.Field<&BaseStaticData::NameKey>("LocalizationName").IsParameter().IsOptional();
    json.Field<&BaseStaticData::Rarity>("Rarity").IsParameter().IsOptional();
}

void AircraftStaticData::Describe(JsonRecord<AircraftStaticData>& json) {
    json.Inherit<BaseStaticData>();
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

// All of the weapon's own fields are optional, so a missing one keeps its default. Type and
// behaviour aren't bound, since StaticItemParser derives them from the group.
void WeaponStaticData::Describe(JsonRecord<WeaponStaticData>& json) {
    json.Inherit<BaseStaticData>();
    json.Field<&WeaponStaticData::Crosshair>("Crosshair").IsParameter().IsOptional();
    json.Field<&WeaponStaticData::Icon>("BattleUiIcon").IsParameter().IsOptional();
    json.Field<&WeaponStaticData::LaunchType>("LaunchType").IsParameter().IsOptional();
    json.Field<&WeaponStaticData::GuidanceType>("GuidanceType").IsParameter().IsOptional();
    json.Field<&WeaponStaticData::InfiniteAmmo>("InfiniteAmmo").IsParameter().IsOptional();
    json.Field<&WeaponStaticData::EnableCCTV>("EnableCCTV").IsParameter().IsOptional();
    json.Field<&WeaponStaticData::LockRequired>("LockRequired").IsParameter().IsOptional();
    json.Field<&WeaponStaticData::AmmoMass>("AmmoMass").IsParameter().IsOptional();
    json.Field<&WeaponStaticData::Mass>("Mass").IsParameter().IsOptional();
    json.Field<&WeaponStaticData::FullDrag>("FullDrag").IsParameter().IsOptional();
    json.Field<&WeaponStaticData::Flag>("Flag").IsParameter().IsOptional();
    json.Field<&WeaponStaticData::DescriptionTags>("DescriptionTags").IsParameter().IsOptional();
}

void StructureStaticData::Describe(JsonRecord<StructureStaticData>& json) {
    json.Inherit<WeaponStaticData>();
    // Mandatory, since the group of a structure doesn't tell its weapon type: StaticItemParser
    // leaves the type as it is for this group and derives just the behaviour from it.
    json.Field<&StructureStaticData::Type>("Type").IsParameter();
}

void AirDefenceStaticData::Describe(JsonRecord<AirDefenceStaticData>& json) {
    json.Inherit<WeaponStaticData>();
    // Unlike the inherited weapon fields, these four may not be missing.
    json.Field<&AirDefenceStaticData::AzimuthAngleDegrees>("AzimuthAngle").IsParameter();
    json.Field<&AirDefenceStaticData::ElevationAngleDegrees>("ElevationAngle").IsParameter();
    json.Field<&AirDefenceStaticData::ZenithAngle>("ZenithAngle").IsParameter();
    json.Field<&AirDefenceStaticData::Type>("Type").IsParameter();
}

void MothershipStaticData::Describe(JsonRecord<MothershipStaticData>& json) {
    json.Inherit<BaseStaticData>();
}

void TrapStaticData::Describe(JsonRecord<TrapStaticData>& json) {
    json.Inherit<BaseStaticData>();
    // Bound a second time, now without `IsOptional`, because a trap needs a name term.
    json.Field<&TrapStaticData::NameKey>("LocalizationName").IsParameter();
}

void CosmeticsStaticData::Describe(JsonRecord<CosmeticsStaticData>& json) {
    json.Inherit<BaseStaticData>();
    // A missing key leaves 0, which stands for no particular aircraft.
    json.Field<&CosmeticsStaticData::TargetItemKey>("TargetIemKey").IsParameter().IsOptional();
}

void KitStaticData::Describe(JsonRecord<KitStaticData>& json) {
    json.Inherit<BaseStaticData>();
}

}  // namespace Corvane::Falvora::Model
