/*
 * Binds a player level to its JSON keys, where health is "base_hp" and the experience threshold is
 * "exp_needed".
 */
#include "data/tables/PlayerLevel.h"

namespace Corvane::Falvora::Model {

void PlayerLevel::Describe(JsonRecord<PlayerLevel>& json) {
    json.Field<&PlayerLevel::NewLevel>("level");
    json.Field<&PlayerLevel::BaseHealth>("base_hp");
    json.Field<&PlayerLevel::ExperienceThreshold>("exp_needed");
    json.Field<&PlayerLevel::Rewards>("reward");
}

}  // namespace Corvane::Falvora::Model
