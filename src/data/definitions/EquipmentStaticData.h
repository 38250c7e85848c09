#pragma once

#include "data/definitions/BaseStaticData.h"

namespace Corvane::Falvora::Model {

struct MothershipStaticData : BaseStaticData {
    static void Describe(JsonRecord<MothershipStaticData>& json);

    Parameter<int> CannonsCount{DeclaredParameters, ParameterId::CannonsCount, ParameterPresence::IfUpgraded};
    Parameter<int> Hitpoints{DeclaredParameters, ParameterId::Hitpoints, ParameterPresence::IfUpgraded};
};

/// The decoys that an aircraft carries. Unlike other items, a trap must have a `NameKey`.
struct TrapStaticData : BaseStaticData {
    static void Describe(JsonRecord<TrapStaticData>& json);

    Parameter<int> Count{DeclaredParameters, ParameterId::Count, ParameterPresence::IfUpgraded};
    Parameter<float> Chance{DeclaredParameters, ParameterId::Chance, ParameterPresence::IfUpgraded};
    Parameter<float> ReloadPeriod{DeclaredParameters, ParameterId::ReloadPeriod, ParameterPresence::IfUpgraded};
};

struct CosmeticsStaticData : BaseStaticData {
    static void Describe(JsonRecord<CosmeticsStaticData>& json);

    CosmeticsType Type = CosmeticsType::PlaneSkin;
    int TargetItemKey = 0;  // the aircraft that it is made for; 0 for none
};

/// A place in the hangar: one slot for an aircraft.
struct KitStaticData : BaseStaticData {
    static void Describe(JsonRecord<KitStaticData>& json);
};

}  // namespace Corvane::Falvora::Model
