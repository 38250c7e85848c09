#include "ui/framework/WeaponUiUtilities.h"

namespace Corvane::Falvora::UI {

std::vector<std::string_view> WeaponUiUtilities::GetTagsFor(const Weapon& weapon) {
    std::vector<std::string_view> tags;
    if (weapon.Type() == WeaponType::Cannon) {
        tags = {"DESC_GUIDANCE_HAND", "DESC_ANY_TARGETS"};
    } else if (weapon.Behaviour() == ProjectileBehaviourType::Missile) {
        tags = {"DESC_GUIDANCE", "DESC_ANY_TARGETS"};
        if (weapon.LockRequired()) tags.push_back("DESC_GUIDANCE_HAND");
        if (weapon.LockCount() >= 2) tags.push_back("DESC_MULTI_TARGET");
    } else {
        if (weapon.LaunchType() == LaunchType::Forward) tags.push_back("DESC_NO_GUIDANCE");
        tags.push_back("DESC_ONLY_GROUND");
    }
    return tags;
}

}  // namespace Corvane::Falvora::UI
