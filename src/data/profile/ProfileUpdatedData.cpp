#include "data/profile/ProfileUpdatedData.h"

namespace Corvane::Falvora::Model {

void CommonPlayerStatistics::Describe(JsonRecord<CommonPlayerStatistics>& json) {
    json.Field<&CommonPlayerStatistics::PlayCount>("play_count");
    json.Field<&CommonPlayerStatistics::RoomPlayTimeSeconds>("play_room_seconds_count");
    json.Field<&CommonPlayerStatistics::LastPayStamp>("last_payment_date").IsOptional();
}

void AbExperiment::Describe(JsonRecord<AbExperiment>& json) {
    json.Field<&AbExperiment::Name>("name");
    json.Field<&AbExperiment::Group>("group");
}

void ProfileUpdatedData::Describe(JsonRecord<ProfileUpdatedData>& json) {
    json.Field<&ProfileUpdatedData::Name>("username");
    json.Field<&ProfileUpdatedData::Level>("level");
    json.Field<&ProfileUpdatedData::Id>("id");
    json.Field<&ProfileUpdatedData::Soft>("soft_money");
    json.Field<&ProfileUpdatedData::Hard>("hard_money");
    json.Field<&ProfileUpdatedData::EnchantmentPoints>("enchantment_points.points");
    json.Field<&ProfileUpdatedData::Exp>("experience");
    json.Field<&ProfileUpdatedData::ExpToLevel>("experience_needed");
    json.Field<&ProfileUpdatedData::Mmr>("mmr");
    json.Field<&ProfileUpdatedData::Items>("items");
    json.Field<&ProfileUpdatedData::IsDeveloper>("developer");
    json.Field<&ProfileUpdatedData::Statistics>("statistic");
    json.Field<&ProfileUpdatedData::BattleEventStats>("event_statistic").CustomSerializer<ProfileStatisticsParser>();
    json.Field<&ProfileUpdatedData::TutorialStep>("tutorial_step");
    json.Field<&ProfileUpdatedData::TutorialProgressMarker>("progress_marker");
    json.Field<&ProfileUpdatedData::ClanId>("clan_id");
    json.Field<&ProfileUpdatedData::FreeChestTime>("open_free_chest_at");
    json.Field<&ProfileUpdatedData::LastVisit>("last_visit");
    json.Field<&ProfileUpdatedData::Chests>("chests");
    json.Field<&ProfileUpdatedData::LinkedServices>("linked_services");
    json.Field<&ProfileUpdatedData::RenameCount>("counters.username_set");
    json.Field<&ProfileUpdatedData::UpgradePoints>("counters.upgrade_points");
    json.Field<&ProfileUpdatedData::PremiumDate>("premium_date");
    json.Field<&ProfileUpdatedData::EventMoney>("event_money");
    json.Field<&ProfileUpdatedData::Experiments>("experiments").IsOptional();
    json.Field<&ProfileUpdatedData::ExperimentsByName>("experiments").IsOptional().KeyPropertyName("name");
}

std::set<AuthMethod> ProfileUpdatedData::AuthorizationServices() const {
    std::set<AuthMethod> methods;
    for (const std::string& name : LinkedServices) {
        try {
            methods.insert(AuthPlatformUtils::GetService(name));
        } catch (const ArgumentError&) {
            continue;  // the server offers more ways than this client
        }
    }
    return methods;
}

void LevelUp::Describe(JsonRecord<LevelUp>& json) {
    json.Field<&LevelUp::NewLevel>("level");
    json.Field<&LevelUp::Experience>("experience");
    json.Field<&LevelUp::ExperienceThreshold>("experience_needed");
}

}  // namespace Corvane::Falvora::Model
