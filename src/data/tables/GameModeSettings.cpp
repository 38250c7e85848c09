/*
 * Binds the settings of a game mode to their JSON keys.
 */
#include "data/tables/GameModeSettings.h"

namespace Corvane::Falvora::Model {

void GameModeSettings::Describe(JsonRecord<GameModeSettings>& json) {
    json.Field<&GameModeSettings::GameMode>("room_type");
    json.Field<&GameModeSettings::LevelRequirement>("required_level");
    // Bound to the same key as LevelRequirement, so one number in the JSON serves both.
    json.Field<&GameModeSettings::RequiredLevel>("required_level");
    json.Field<&GameModeSettings::MaxLevel>("max_level");
    json.Field<&GameModeSettings::AvailableMaps>("maps");
    json.Field<&GameModeSettings::BattleEvents>("player_available_events");
    // May be missing, as 0 already stands for the usual score.
    json.Field<&GameModeSettings::CountToWin>("count_to_win").IsOptional();
}

}  // namespace Corvane::Falvora::Model
