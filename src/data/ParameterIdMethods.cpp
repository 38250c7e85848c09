#include "data/ParameterIdMethods.h"

#include <cmath>

#include "engine/keeping/Localization.h"

namespace Corvane::Falvora::UI::ParameterIdMethods {

static std::string StatisticName(const std::string& members) {
    const std::string* name = Localization::Current().Find("Stat_" + members);
    return name && !name->empty() ? *name : members;
}

std::string GetLocalizedName(ParameterId type) {
    return StatisticName(EnumToText(type));
}

std::string GetLocalizedName(ParameterId type, WeaponType weaponType) {
    return StatisticName(EnumToText(weaponType) + EnumToText(type));
}

std::string GetLocalizedPostfix(ParameterId type) {
    switch (type) {
        case ParameterId::FireDelay:
            return Translate("StatPostfix_FireSpeed");
        case ParameterId::ReloadPeriod:
            return Translate("StatPostfix_Time");
        case ParameterId::Range:
            return Translate("StatPostfix_Range");
        case ParameterId::Mass:
            return Translate("StatPostfix_Mass");
        case ParameterId::Speed:
            return Translate("StatPostfix_Speed_Kmh");
        default:
            return {};
    }
}

/// An upgrade changes it by hundredths.
static bool IsSmall(ParameterId type) {
    using enum ParameterId;
    return type == FireDelay || type == Overheat || type == Cooling || type == Visibility;
}

std::string GetFormat(ParameterId type) {
    if (type == ParameterId::Dps) return "F0";
    return IsSmall(type) ? "F2" : "F1";
}

bool IsWorthComparing(ParameterId type, float value, float other) {
    constexpr float Trifle = 0.01f;
    return other > Trifle && std::abs(other - value) > (IsSmall(type) ? Trifle / 2 : Trifle);
}

bool IsUIShowable(ParameterId type) {
    return type != ParameterId::EngineThrustForce && type != ParameterId::MinDamage;
}

bool IsLessBetter(ParameterId type) {
    using enum ParameterId;
    return type == FuelSpend || type == Visibility || type == ReloadPeriod || type == LockTime || type == Overheat ||
           type == Mass || type == AmmoMass || type == FullDrag;
}

}  // namespace Corvane::Falvora::UI::ParameterIdMethods
