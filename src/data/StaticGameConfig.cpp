#include "data/StaticGameConfig.h"

namespace Corvane::Falvora::Model {

void ServerConfig::Describe(JsonRecord<ServerConfig>& json) {
    json.Field<&ServerConfig::ServerName>("name");
    json.Field<&ServerConfig::IP>("ip");
    json.Field<&ServerConfig::IPv6>("ipv6").IsOptional();
    json.Field<&ServerConfig::Port>("port");
    json.Field<&ServerConfig::Holiday>("event").IsOptional();
    json.Field<&ServerConfig::Version>("version");
    json.Field<&ServerConfig::IsBeta>("is_beta");
}

void ProjectConfig::Describe(JsonRecord<ProjectConfig>& json) {
    json.Field<&ProjectConfig::RichCountryCurrencies>("rich_country_currencies");
    json.Field<&ProjectConfig::SimpleRateUs>("simplified_rate_us");
    json.Field<&ProjectConfig::EnableDefaultFlipDown>("default_control_flipdown").IsOptional();
    json.Field<&ProjectConfig::UfoRespawnInterval>("ufo_respawn_interval");
    json.Field<&ProjectConfig::ShowRateUsAfterTutorial>("show_rate_us_after_tutorial");
}

void StaticGameConfig::Describe(JsonRecord<StaticGameConfig>& json) {
    json.Field<&StaticGameConfig::Project>("project");
    json.Field<&StaticGameConfig::Server>("socket_server");
}

}  // namespace Corvane::Falvora::Model
