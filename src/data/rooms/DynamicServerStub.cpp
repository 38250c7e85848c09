#include "data/rooms/DynamicServerStub.h"

#include "core/ServerUtcTime.h"
#include "core/extensions/NumberExtensions.h"
#include "data/items/ItemSlotIds.h"
#include "engine/base/Log.h"
#include "engine/keeping/Localization.h"

namespace Corvane::Falvora::Services {

static constexpr int OfflineMothershipKey = 20;
static constexpr int OfflineStructureKey = 19;
static constexpr const char* PilotNames[] = {"Barley", "Comet",  "Dormouse", "Elder",  "Fennel", "Gosling", "Heron",
                                             "Ivy",    "Jasper", "Kestrel",  "Lichen", "Magpie", "Nettle",  "Otter",
                                             "Pippin", "Quail",  "Robin",    "Sorrel", "Teasel", "Wren"};

std::shared_ptr<RoomJoinedData> DynamicServerStub::GetRoomJoinedData(const BattleSettings& settings) {
    auto room = std::make_shared<RoomJoinedData>();
    room->MapKey = settings.mapKey;
    room->IsCustom = true;
    room->IsNew = true;
    room->Type = settings.Mode;
    return room;
}

std::shared_ptr<RoomEventData> DynamicServerStub::GetRoomEventData(const RoomJoinedData& roomConnectionData,
                                                                   const BattleSettings& settings,
                                                                   const PlayerProfile& profile, int playerTeam) {
    auto room = std::make_shared<RoomEventData>();
    room->RoomId = roomConnectionData.RoomId;
    room->UniqueRoomId = roomConnectionData.UniqueRoomId;
    room->IntRoomId = roomConnectionData.IntRoomId;
    room->Type = roomConnectionData.Type;
    room->IsCustom = roomConnectionData.IsCustom;
    room->Users = GetOfflinePlayerRoomData(settings, profile, playerTeam);
    room->State = RoomState::Running;
    room->FinishTimestamp = ServerUtcTime::Seconds() + settings.Duration;
    room->IsTeamRequired =
        settings.Mode == VessikRoomType::TeamDeathMatch || settings.Mode == VessikRoomType::BeginnerTdm;
    room->MaxRoundTime = settings.Duration;
    room->BattleEvents = GetSuitableBattleEvents(roomConnectionData.Type);
    return room;
}

std::vector<std::shared_ptr<RoomUserData>> DynamicServerStub::GetOfflinePlayerRoomData(const BattleSettings& settings,
                                                                                       const PlayerProfile& profile,
                                                                                       int playerTeam) {
    auto player = std::make_shared<RoomUserData>();
    player->Name = profile.Name();
    player->Level = profile.Level();
    player->Id = profile.Id();
    player->Team = playerTeam;
    player->IsActive = true;
    player->RawInventory = GetInventory(profile);

    std::vector<std::shared_ptr<RoomUserData>> users{player};
    int opposingTeam = playerTeam == 0 ? 1 : 0;
    for (int i = 1; i <= settings.BotsCount; i++) {
        auto bot = std::make_shared<RoomUserData>(*player);
        bot->Name = PilotNames[size_t(i - 1) % std::size(PilotNames)];
        bot->Id = int(int64_t{player->Id} + i);  // after the highest id come the lowest
        bot->IsBot = true;
        bot->Team = i % 2 ? opposingTeam : playerTeam;
        users.push_back(bot);
    }
    return users;
}

std::vector<BattleEvent> DynamicServerStub::GetSuitableBattleEvents(VessikRoomType type) {
    using enum BattleEvent;
    switch (type) {
        case VessikRoomType::DeathMatch:
        case VessikRoomType::TeamDeathMatch:
        case VessikRoomType::BeginnerTdm:
        case VessikRoomType::InitialTutorial:
        case VessikRoomType::WeaponTesting:
            return {FirstBlood,  KillStreak2,   KillStreak3,    KillStreak4,    KillStreak5,
                    KillStreak6, AssistStreak2, AssistStreak3,  AssistStreak4,  AssistStreak5,
                    NecroKill,   Revenge,       FastKiller,     ScoreKill,      Kill,
                    Assist,      Death,         AirDefenceKill, MothershipKill, MothershipCannonKill};
        case VessikRoomType::Mothership:
            return {MothershipKill};
        case VessikRoomType::PathFlight:
            return {Checkpoint};
        default:
            Log::Error("Unexpected game mode: " + EnumToText(type));
            return {};
    }
}

RoomUserInventory DynamicServerStub::GetInventory(const PlayerProfile& profile) {
    RoomUserInventory inventory;
    for (auto& aircraft : profile.Aircrafts()) {
        if (aircraft->EquippedAt() < 1) continue;
        inventory.RootItems.push_back(aircraft->AsRawBattleData());
        inventory.Items.push_back(inventory.RootItems.back());
        for (auto& [slotId, weapon] : aircraft->Weapons) {
            if (weapon) inventory.Items.push_back(weapon->AsRawBattleData());
        }
        for (auto& [slotId, cosmetic] : aircraft->Cosmetics) {
            if (cosmetic) inventory.Items.push_back(cosmetic->AsRawBattleData());
        }
    }
    return inventory;
}

std::shared_ptr<BotsData> DynamicServerStub::GetBotsList(const ProfileList& allProfiles) {
    auto bots = std::make_shared<BotsData>();
    for (auto& profile : allProfiles) {
        if (profile->IsBot()) bots->Bots.push_back({.Id = profile->Id()});
    }
    return bots;
}

static std::shared_ptr<RoomUserData> MakeLocalFighter(int id, int teamId) {
    auto user = std::make_shared<RoomUserData>();
    user->Level = 1;
    user->Id = id;
    user->IsBot = true;
    user->Team = teamId;
    user->IsActive = true;
    return user;
}

std::shared_ptr<RoomUserData> DynamicServerStub::CreateMothershipPlayer(int mothershipId, int teamId,
                                                                        const MothershipTable& motherships,
                                                                        const StructureTable& structures) {
    auto user = MakeLocalFighter(mothershipId, teamId);
    user->Name = Translate("Mothership");
    auto mothership = motherships.GetDefaultMothership(OfflineMothershipKey, mothershipId);
    if (!mothership) return user;

    RoomUserInventory& inventory = user->RawInventory;
    int cannonCount = 0;
    for (const std::string& slotId : mothership->StaticData()->SlotIds) {
        if (cannonCount >= mothership->CannonsCount()) break;
        if (!ItemSlotIds::IsWeaponSlot(slotId)) continue;
        auto structure = structures.GetDefaultStructure(OfflineStructureKey, mothershipId - 1 - cannonCount);
        if (!structure) break;
        inventory.Items.push_back(structure->AsRawBattleData());
        mothership->SetTemporaryStructure(structure, slotId);
        cannonCount++;
    }
    inventory.Items.push_back(mothership->AsRawBattleData(true));
    inventory.RootItems.push_back(inventory.Items.back());
    return user;
}

std::shared_ptr<RoomUserData> DynamicServerStub::CreateAirDefencePlayer(int id, int teamId,
                                                                        const AirDefenceTable& airDefences,
                                                                        const std::vector<int>& airDefenceKeys) {
    auto user = MakeLocalFighter(id, teamId);
    int unitId = id;
    for (int key : airDefenceKeys) {
        auto unit = airDefences.GetDefaultAirDefence(key, --unitId);
        if (!unit) continue;
        user->RawInventory.Items.push_back(unit->AsRawBattleData());
        user->RawInventory.RootItems.push_back(user->RawInventory.Items.back());
    }
    return user;
}

std::shared_ptr<BattleResult> DynamicServerStub::GetRoundResult(const ProfileList& allProfiles,
                                                                const ScoreFunction& getResultFunction, int playerSide,
                                                                const ScoreFunction& sideOf) {
    auto result = std::make_shared<BattleResult>();
    Dictionary<int, int> totals;
    int best = 0;
    int winner = -1;
    for (auto& profile : allProfiles) {
        const int side = sideOf(*profile);
        int& total = totals[side];
        total = IntExtensions::SaturatedSum(total, getResultFunction(*profile));
        if (total > best) {
            best = total;
            winner = side;
        }
        auto userResult = std::make_shared<UserBattleResult>();
        userResult->UserId = profile->Id();
        userResult->Statistics = profile->AllStats();
        result->UserResults.push_back(userResult);
    }
    result->Outcome = playerSide == winner ? BattleOutcome::Victory : BattleOutcome::Defeat;
    return result;
}

void DynamicServerStub::SendBattleEvent(BattleEvent eventId, int source, int target) {
    auto event = std::make_shared<BattleEventData>();
    event->Sender = source;
    event->Target = target;
    event->EventId = eventId;
    OnBattleEvent(event);
}

void DynamicServerStub::UpdateUserProfile() {
    auto player = std::make_shared<ProfileUpdatedData>();
    player->Name = "Local test user name";
    player->BattleEventStats = NoBattleStatistics();
    OnUserProfileUpdated(player);
}

}  // namespace Corvane::Falvora::Services
