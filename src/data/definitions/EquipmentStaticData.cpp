/*
 * Maps the fields of motherships, traps, cosmetics and kits to the server's data, for the most
 * part just those they inherit.
 */
#include "data/definitions/EquipmentStaticData.h"

namespace Corvane::Falvora::Model {

void MothershipStaticData::Describe(JsonRecord<MothershipStaticData>& json) {
    json.Inherit<BaseStaticData>();
}

void TrapStaticData::Describe(JsonRecord<TrapStaticData>& json) {
    json.Inherit<BaseStaticData>();
    // Listed again without `IsOptional`, after the inherited mapping that lets it be missing.
    json.Field<&TrapStaticData::NameKey>("LocalizationName").IsParameter();
}

void CosmeticsStaticData::Describe(JsonRecord<CosmeticsStaticData>& json) {
    json.Inherit<BaseStaticData>();
    json.Field<&CosmeticsStaticData::TargetItemKey>("TargetIemKey").IsParameter().IsOptional();
}

void KitStaticData::Describe(JsonRecord<KitStaticData>& json) {
    json.Inherit<BaseStaticData>();
}

}  // namespace Corvane::Falvora::Model
