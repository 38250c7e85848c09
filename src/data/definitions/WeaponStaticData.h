#pragma once

#include "data/definitions/BaseStaticData.h"

namespace Corvane::Falvora::Model {

struct WeaponStaticData : BaseStaticData {
    static void Describe(JsonRecord<WeaponStaticData>& json);

    CrosshairId Crosshair = CrosshairId::Cannon;
    WeaponIconId Icon = WeaponIconId::LightMissile;
    Model::LaunchType LaunchType = Model::LaunchType::Forward;
    Model::GuidanceType GuidanceType = Model::GuidanceType::Simple;
    bool InfiniteAmmo = false;
    bool EnableCCTV = false;  // a camera may follow the projectile
    bool LockRequired = false;
    float AmmoMass = 0;
    float Mass = 0;
    float FullDrag = 0;
    FlagId Flag = FlagId::None;
    std::string DescriptionTags;
    WeaponType Type = WeaponType::Cannon;
    ProjectileBehaviourType Behaviour = ProjectileBehaviourType::Cannon;

    Parameter<float> Speed{DeclaredParameters, ParameterId::Speed};
    Parameter<float> Range{DeclaredParameters, ParameterId::Range};
    Parameter<float> OptimalRange{DeclaredParameters, ParameterId::OptimalRange};
    Parameter<float> Overheat{DeclaredParameters, ParameterId::Overheat};
    Parameter<float> Cooling{DeclaredParameters, ParameterId::Cooling};
    Parameter<float> MinDamage{DeclaredParameters, ParameterId::MinDamage};
    Parameter<float> MaxDamage{DeclaredParameters, ParameterId::MaxDamage};
    Parameter<float> DamageRadius{DeclaredParameters, ParameterId::DamageRadius};
    Parameter<float> HitRadius{DeclaredParameters, ParameterId::HitRadius};
    Parameter<float> Impulse{DeclaredParameters, ParameterId::Impulse};
    Parameter<float> Mobility{DeclaredParameters, ParameterId::Mobility};
    Parameter<float> FireDelay{DeclaredParameters, ParameterId::FireDelay};
    Parameter<float> ReloadPeriod{DeclaredParameters, ParameterId::ReloadPeriod};
    Parameter<float> LockTime{DeclaredParameters, ParameterId::LockTime};
    Parameter<float> LockCone{DeclaredParameters, ParameterId::LockCone};
    Parameter<float> TimeToLive{DeclaredParameters, ParameterId::TimeToLive};
    Parameter<int> ReloadCount{DeclaredParameters, ParameterId::ReloadCount};
    Parameter<int> AmmoCount{DeclaredParameters, ParameterId::AmmoCount};
    Parameter<int> ClipSize{DeclaredParameters, ParameterId::ClipSize};
    Parameter<int> LockCount{DeclaredParameters, ParameterId::LockCount};
    Parameter<int> Accuracy{DeclaredParameters, ParameterId::Accuracy};
};

/// A gun that stands on a mothership or on a map.
struct StructureStaticData : WeaponStaticData {
    static void Describe(JsonRecord<StructureStaticData>& json);

    Parameter<int> Hitpoints{DeclaredParameters, ParameterId::Hitpoints, ParameterPresence::IfUpgraded};
};

struct AirDefenceStaticData : WeaponStaticData {
    static void Describe(JsonRecord<AirDefenceStaticData>& json);

    float AzimuthAngleDegrees = 0;
    float ElevationAngleDegrees = 0;
    float ZenithAngle = 0;  // degrees, too

    Parameter<int> Hitpoints{DeclaredParameters, ParameterId::Hitpoints, ParameterPresence::IfUpgraded};
};

}  // namespace Corvane::Falvora::Model
