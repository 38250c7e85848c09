#include "services/favourites/FavoriteAircraftService.h"

#include "core/settings/PlayerPreferences.h"
#include "engine/keeping/Preferences.h"
#include "engine/scene/World.h"

namespace Corvane::Falvora::Services {

void FavoriteAircraftService::ReadData() {
    const Preferences& preferences = World::Need<Preferences>();
    _aircraftUsageData.Clear();
    for (auto& aircraft : _profile.Aircrafts()) {
        int id = aircraft->GetAircraftIdentifier();
        if (preferences.Has(UsageKey(id))) _aircraftUsageData[id] = preferences.GetInt(UsageKey(id));
    }
}

void FavoriteAircraftService::ReportAircraftUsed(int aircraftId) {
    if (!ProfileHasAircraft(aircraftId)) return;
    int count = ++_aircraftUsageData[aircraftId];
    Preferences& preferences = World::Need<Preferences>();
    preferences.SetInt(UsageKey(aircraftId), count);
    if (!preferences.Has(PlayerPreferences::AIRCRAFT_USAGE_PLAYER))
        preferences.SetInt(PlayerPreferences::AIRCRAFT_USAGE_PLAYER, _profile.Id());
}

/// Aircraft of two players may have the same id. Whoever flew first on this device keeps the keys of old versions.
std::string FavoriteAircraftService::UsageKey(int aircraftId) const {
    const int player = _profile.Id();
    const bool isFirst = World::Need<Preferences>().GetInt(PlayerPreferences::AIRCRAFT_USAGE_PLAYER, player) == player;
    return PLAYER_PREFS_DATA_PREFIX + (isFirst ? "" : std::to_string(player) + "_") + std::to_string(aircraftId);
}

std::shared_ptr<Aircraft> FavoriteAircraftService::GetCurrentFavoriteAircraft() const {
    std::shared_ptr<Aircraft> favorite = GetDefaultAircraft();
    int bestCount = 0;
    for (auto& [id, count] : _aircraftUsageData) {
        if (count <= bestCount) continue;
        if (auto aircraft = FindAircraft(id)) {
            favorite = aircraft;
            bestCount = count;
        }
    }
    return favorite;
}

std::shared_ptr<Aircraft> FavoriteAircraftService::GetDefaultAircraft() const {
    return _profile.Aircrafts().empty() ? nullptr : _profile.Aircrafts().front();
}

std::shared_ptr<Aircraft> FavoriteAircraftService::FindAircraft(int aircraftId) const {
    for (auto& aircraft : _profile.Aircrafts()) {
        if (aircraft->GetAircraftIdentifier() == aircraftId) return aircraft;
    }
    return nullptr;
}

}  // namespace Corvane::Falvora::Services
