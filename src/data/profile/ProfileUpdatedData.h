#pragma once

#include <memory>
#include <set>
#include <string>
#include <vector>

#include "data/BattleStatistics.h"
#include "data/items/RawProfileItemData.h"
#include "data/items/UpgradePointsCounter.h"
#include "data/rewards/ChestGroup.h"
#include "net/signin/AuthMethod.h"

namespace Corvane::Falvora::Model {

struct CommonPlayerStatistics {
    static void Describe(JsonRecord<CommonPlayerStatistics>& json);

    int PlayCount = 0;  // battles
    int RoomPlayTimeSeconds = 0;
    int64_t LastPayStamp = 0;  // Unix seconds; 0 if the player never paid
};

/// Into which group of an experiment the server has put the player.
struct AbExperiment {
    static void Describe(JsonRecord<AbExperiment>& json);

    std::string Name;
    std::string Group;
};

/// All that the server knows of the player. Every "UpdateProfile" brings a new one; DynamicServer and PlayerProfile
/// share it, and between two such messages change what they are told singly.
struct ProfileUpdatedData {
    static void Describe(JsonRecord<ProfileUpdatedData>& json);

    /// The ways in which the player can sign in, as far as this client knows them.
    std::set<AuthMethod> AuthorizationServices() const;
    bool IsAuthorizedAt(AuthMethod method) const { return AuthorizationServices().contains(method); }
    void AddAuthenticatedService(const std::string& name) { LinkedServices.push_back(name); }

    std::string Name;
    int Level = 0;
    int Id = 0;
    int Soft = 0;
    int Hard = 0;
    int EnchantmentPoints = 0;
    int Exp = 0;
    int ExpToLevel = 0;
    int Mmr = 0;
    std::vector<std::shared_ptr<RawProfileItemData>> Items;
    bool IsDeveloper = false;
    CommonPlayerStatistics Statistics;
    BattleStatistics BattleEventStats;  // of all battles
    int TutorialStep = 0;
    int TutorialProgressMarker = 0;
    int ClanId = 0;
    int64_t FreeChestTime = 0;  // Unix seconds
    int64_t LastVisit = 0;      // Unix seconds; 0 for a new player
    ChestGroup Chests;
    std::vector<std::string> LinkedServices;  // names of the ways in which the player can sign in
    int RenameCount = 0;                      // how often he may change his name
    std::vector<UpgradePointsCounter> UpgradePoints;
    int64_t PremiumDate = 0;  // Unix seconds when it ends
    int EventMoney = 0;
    std::vector<AbExperiment> Experiments;
    Dictionary<std::string, AbExperiment> ExperimentsByName;
};

/// The player has reached a new level.
struct LevelUp {
    static void Describe(JsonRecord<LevelUp>& json);

    int NewLevel = 0;
    int Experience = 0;
    int ExperienceThreshold = 0;
};

}  // namespace Corvane::Falvora::Model
