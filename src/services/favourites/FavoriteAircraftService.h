#pragma once

#include "data/profile/PlayerProfile.h"

namespace Corvane::Falvora::Services {

/// Counts on this device how often each player has taken each of his aircraft into battle. Aircraft go by their
/// `GetAircraftIdentifier`.
class FavoriteAircraftService {
public:
    static constexpr const char* PLAYER_PREFS_DATA_PREFIX = "AircraftUsage_";

    explicit FavoriteAircraftService(PlayerProfile& profile) : _profile(profile) { ReadData(); }

    void ReadData();
    /// Aircraft that he doesn't own don't count.
    void ReportAircraftUsed(int aircraftId);

    /// The one that he has taken most often, or else his first. None if he has no aircraft.
    std::shared_ptr<Aircraft> GetCurrentFavoriteAircraft() const;
    std::shared_ptr<Aircraft> GetDefaultAircraft() const;
    bool ProfileHasAircraft(int aircraftId) const { return FindAircraft(aircraftId) != nullptr; }

private:
    std::string UsageKey(int aircraftId) const;
    std::shared_ptr<Aircraft> FindAircraft(int aircraftId) const;

    PlayerProfile& _profile;
    Dictionary<int, int> _aircraftUsageData;
};

}  // namespace Corvane::Falvora::Services
