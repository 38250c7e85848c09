/*
 * Lays out a finished battle as pairs of key and value, so that the partners can share one set of
 * names.
 */
#include "services/analytics/AnalyticsReports.h"

namespace Corvane::Falvora::Services {

AnalyticsValues FinishedBattle::AsValues() const {
    // Keys and fields often differ in name: BotsCount goes out as bot_amount, IncomingDamage as
    // damage_received. Renaming a field changes nothing for the partners; renaming a key does.
    return {{"battle_id", RoomBattleId},
            {"first_battle", FirstBattle},
            {"map", Map},
            {"game_mode", Mode},
            {"duration", Duration},
            {"finish_reason", FinishReason},
            {"assists", Assists},
            {"kills", Kills},
            {"deaths", Deaths},
            {"team", Team},
            {"join_time", JoinTime},
            {"bot_amount", BotsCount},
            {"bot_difficulty", Difficulty},
            {"damage", OutgoingDamage},
            {"damage_received", IncomingDamage},
            {"damage_mothership", MothershipDamage},
            {"planes_owned", OwnedAircrafts},
            {"planes_used", UsedAircrafts},
            {"player_result", Result},
            {"soft_reward", SoftReward},
            {"exp_reward", ExpReward},
            {"chest_reward", ChestReward}};
}

}  // namespace Corvane::Falvora::Services
