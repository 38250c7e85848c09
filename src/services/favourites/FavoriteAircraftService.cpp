#include "services/favourites/FavoriteAircraftService.h"

#include "engine/keeping/Preferences.h"
#include "engine/scene/World.h"

namespace Corvane::Falvora::Services {

static std::string AircraftUsageKey(int aircraftId) {
    return FavoriteAircraftService::PLAYER_PREFS_DATA_PREFIX + std::to_string(aircraftId);
}

void FavoriteAircraftService::ReadData() {
    const Preferences& preferences = World::Need<Preferences>();
    _aircraftUsageData.Clear();
    for (auto& aircraft : _profile.Aircrafts()) {
        int id = aircraft->GetAircraftIdentifier();
        if (preferences.Has(AircraftUsageKey(id))) _aircraftUsageData[id] = preferences.GetInt(AircraftUsageKey(id));
    }
}

void FavoriteAircraftService::ReportAircraftUsed(int aircraftId) {
    if (!ProfileHasAircraft(aircraftId)) return;
    int count = ++_aircraftUsageData[aircraftId];
    World::Need<Preferences>().SetInt(AircraftUsageKey(aircraftId), count);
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
