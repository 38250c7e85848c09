#include "data/definitions/WeaponStaticData.h"

namespace Corvane::Falvora::Model {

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
    json.Field<&StructureStaticData::Type>("Type").IsParameter();
}

void AirDefenceStaticData::Describe(JsonRecord<AirDefenceStaticData>& json) {
    json.Inherit<WeaponStaticData>();
    json.Field<&AirDefenceStaticData::AzimuthAngleDegrees>("AzimuthAngle").IsParameter();
    json.Field<&AirDefenceStaticData::ElevationAngleDegrees>("ElevationAngle").IsParameter();
    json.Field<&AirDefenceStaticData::ZenithAngle>("ZenithAngle").IsParameter();
    json.Field<&AirDefenceStaticData::Type>("Type").IsParameter();
}

}  // namespace Corvane::Falvora::Model
