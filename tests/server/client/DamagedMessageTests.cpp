#include <limits>

#include "data/ChestsApi.h"
#include "data/StaticServer.h"
#include "data/profile/PlayerProfile.h"
#include "data/rewards/UserSessionReward.h"
#include "data/rooms/RoomManager.h"
#include "services/quests/QuestService.h"
#include "services/roulette/RouletteService.h"
#include "tests/ExpectExceptions.h"
#include "tests/server/GameRun.h"

namespace Corvane::Falvora {
namespace {

using Server::Request;
using RoomEventId = DynamicServer::RoomEventId;

struct Message {
    std::string action;
    Json data;
};

/// One of each message that the server knows, from a player's first session.
class Recording {
public:
    Recording(const Server::ServerAddress& server, Server::TestClock& clock)
        : _player(server, "ada"), _other(server, "bob"), _clock(clock) {
        _player.TakeKeys();
        _player.Connect();
        for (const char* action : {"ServerTime", "DailyBonus", "SessionReward", "NewsStatusBoard",
                                   "ForceNewsNotification", "ActiveGamePeriod", "TaskComplete"}) {
            Hear(action);
        }
        Fight();
        SpendTheWinnings();
        Keep("UpdateProfile", _player.Ask(Request("User"), "UpdateProfile"));
        // The client knows these, but this server has no occasion to send them.
        Keep("OfferEvent", _player.Ask(Request("PersonalOffers"), "PersonalOffers")[0]);
        Keep("UpdateAdTickets", 3);
    }

    std::vector<Message> messages;
    Message roomJoined;  // apart from the others, because it leads out of the menu

private:
    void Fight() {
        Ask(Request("RoomSearch").Parameter("room_type", VessikRoomType::BeginnerTdm), "RoomWaitMatching");
        roomJoined = {"RoomJoined", Json::Parse(_player.WaitFor("RoomJoined").dump())};
        _player.Tell(Request("RoomLoaded").Parameter("taurel_id", _player.Id()));
        Server::Json room = _player.WaitFor("RoomEvent");
        auto& users = room["data"]["users"];
        const Server::Json bots = users;
        users.erase(users.begin() + 2, users.end());  // the other computer pilots are more of the same
        Keep("RoomEvent", room);
        Hear("MasterClientUpdate");
        Hear("BotsEvent");

        _other.SignIn();
        _other.Tell(Request("RoomSearch").Parameter("room_type", VessikRoomType::BeginnerTdm));
        Hear(RoomEventId::PlayerLeft);
        Hear(RoomEventId::PlayerJoined);
        const auto report = [this](BattleEvent event, int source, int target) {
            _player.Tell(Request("RoomEvent")
                             .Parameter("user_id", source)
                             .Parameter("target_id", target)
                             .Parameter("event_key", event));
        };
        for (int i = 0; i < 30; i++) {
            const int victim = bots[bots.size() - 1 - 2 * (i % 5)]["id"];  // every other one is a rival
            report(BattleEvent::Death, victim, victim);
            report(BattleEvent::Kill, victim, _player.Id());
            report(BattleEvent::ScoreKill, victim, _player.Id());
        }
        Hear(RoomEventId::LogicEvent);
        _player.Ask(Request("PersonalOffers"), "PersonalOffers");  // so all of that has arrived
        _clock.PutForward(50);                                     // nobody wins sooner
        Hear(RoomEventId::ResultStat);
        Hear("LevelUp");
    }

    void SpendTheWinnings() {
        constexpr int Finch = 21, EnterGameTask = 101, NameColorOffer = 50002, PlanePoints = 1;
        const int aircraft = _player.ItemId(Finch);
        Ask(Request("UserUsername").Parameter("username", "Ada"), "UpdateUsername");
        Ask(Request("ShopBuy").Parameter("key", NameColorOffer), "ShopPurchase");
        Ask(Request("UserSetUsernameColor").Parameter("color", "#FF6600"), "UpdateUsernameColor");
        Ask(Request("Enchant").Parameter("id", aircraft).Parameter("stat", 0), "EnchantmentResult");
        Ask(Request("Upgrade")
                .Parameter("upgrade_point_key", PlanePoints)
                .Parameter("id", aircraft)
                .Parameter("stat", 0),
            "UpgradeResult");
        Ask(Request("UserItemSlotSet")
                .Parameter("item_id", aircraft)
                .Parameter("slot_idx", 1)
                .Parameter("item_set_id", 0),
            "UpdateUserItems");
        Ask(Request("UserOpenChest").Parameter("idx", 0).Parameter("type", ChestLimitedType::Unlimited), "OpenChest");
        Ask(Request("QuestsTaskReward").Parameter("task_key", EnterGameTask), "TaskReward");
        Ask(Request("QuestsGet"), "Quests");
        Ask(Request("RouletteItems"), "RouletteItems");
        Ask(Request("RouletteRoll"), "RouletteRoll");
        Ask(Request("PersonalOffers"), "PersonalOffers");
        Ask(Request("AdWatch").Parameter("key", 1), "AdWatch");
        Ask(Request("AdFinishWatch").Parameter("key", 1).Parameter("reward_type", 0).Parameter("value", 500),
            "UpdateAds");
        Ask(Request("NewsPage").Parameter("per_page", 10).Parameter("page", 1), "NewsPage");
        Ask(Request("NewsGetAndMarkAsRead").Parameter("news_key", 1), "GetAndMarkAsRead");
        Ask(Request("NewsReward").Parameter("news_key", 1), "UserRewards");
    }

    void Keep(const char* action, const Server::Json& data) { messages.push_back({action, Json::Parse(data.dump())}); }
    void Ask(const VessikRequest& command, const char* action) { Keep(action, _player.Ask(command, action)); }
    void Hear(const char* action) { Keep(action, _player.WaitFor(action)); }
    void Hear(RoomEventId event) {
        Keep("RoomEvent", {{"event", event}, {"data", _player.WaitForRoomEvent(int(event))}});
    }

    Server::TestPlayer _player, _other;
    Server::TestClock& _clock;
};

using TakeDamaged = std::function<void(const Json& damaged, const std::string& how)>;

/// Gives the node once for each thing that can be wrong with it or with something below it. Of a list only the first
/// so many elements are looked into.
void Damage(const Json& node, int mostElements, const TakeDamaged& take) {
    using Int = std::numeric_limits<int>;
    using Long = std::numeric_limits<int64_t>;
    std::vector<Json> wrongs{Json::Null(), "null", "text", Json::Array(), Json::Object()};
    if (node.IsNumber()) wrongs.insert(wrongs.end(), {0, -1, Int::min(), Int::max(), Long::min(), Long::max()});
    for (const Json& wrong : wrongs) take(wrong, " = " + wrong.ToString());

    for (const auto& [key, value] : node.Members()) {
        Json without = Json::Object();
        for (const Json::Member& other : node.Members()) {
            if (other.key != key) without.Set(other.key, other.value);
        }
        take(without, " without " + key);
        Damage(value, mostElements, [&](const Json& damaged, const std::string& how) {
            take(Json(node).Set(key, damaged), "." + key + how);
        });
    }

    std::vector<Json> items(node.Items().begin(), node.Items().end());
    if (items.empty()) return;
    take(Json(node).Add(items[0]), " with its first element twice");
    take(Json::Array({items.begin(), items.end() - 1}), " without its last element");
    for (int i = 0; i < std::min(node.Count(), mostElements); i++) {
        Damage(node[i], mostElements, [&](const Json& damaged, const std::string& how) {
            items[i] = damaged;
            take(Json::Array(items), "[" + std::to_string(i) + "]" + how);
        });
        items[i] = node[i];
    }
}

/// The whole game at its hub. A crash or what the sanitizers find fails these tests, too.
class DamagedMessages : public Server::ServerTest {
protected:
    static constexpr int MostElements = 3;  // a profile begins with two kits; then comes an aircraft

    DamagedMessages() {
        options.greets = true;
        Start();
        run.emplace(folder, folder, Address().gateway);
    }

    template <class T>
    T& Get() {
        return run->Get<T>();
    }
    void Say(const std::string& action, const Json& data) { Get<VessikAccess>().OnResponse(action, data); }

    void SayDamagedThenWhole(const Message& message) {
        Damage(message.data, MostElements, [&](const Json& damaged, const std::string& how) {
            Say(message.action, damaged);
            EXPECT_NO_THROW(UseTheRecords()) << message.action << how;
        });
        LogCapture log;
        Say(message.action, message.data);
        for (const LogLine& line : log.Lines()) EXPECT_NE(line.level, LogLevel::Error) << line.text;
    }

    /// Works out what menus and battles ask of the records.
    void UseTheRecords() {
        auto& profile = Get<PlayerProfile>();
        profile.TotalPlayCount();
        UseAircraft(profile.Aircrafts());
        if (auto& progress = profile.UserSessionReward()) {
            auto next = progress->GetCurrentSessionReward(*Get<StaticServer>().GameData());
            if (next) next->CheckReadiness(*progress);
        }
        if (auto quest = Get<QuestService>().DailyQuest()) {
            quest->QuestProgress();
            quest->SecondsToResetRealtime();
        }
        auto& rooms = Get<RoomManager>();
        rooms.PassedSeconds();
        rooms.GetNpcLevel();
        for (auto& pilot : rooms.AllProfiles()) {
            pilot->UpdateStatistics({.EventId = BattleEvent::Kill});
            pilot->KillCount();
            rooms.GetPlayerScore(*pilot);
            UseAircraft(pilot->Aircrafts());
        }
    }
    static void UseAircraft(const ItemList<Aircraft>& aircrafts) {
        for (auto& aircraft : aircrafts) {
            aircraft->UpgradeLevel();
            aircraft->Hitpoints();
            for (auto& [slotId, weapon] : aircraft->Weapons) {
                if (weapon) weapon->AvgDamage();
            }
        }
    }

    std::optional<Server::GameRun> run;
};

}  // namespace

TEST_F(DamagedMessages, AreRefusedOrEnduredAndTheGameGoesOn) {
    Kite::ExpectExceptions();
    Recording recording(Address(), *clock);
    ASSERT_TRUE(run->ComesTo(UiPanel::MainMenu));
    Get<QuestService>();  // these listen only once somebody has asked for them
    Get<RouletteService>();
    Get<ChestsApi>();
    auto& profile = Get<PlayerProfile>();
    const int ownId = profile.Id();

    for (const Message& message : recording.messages) SayDamagedThenWhole(message);
    EXPECT_EQ(profile.Name(), "Ada");
    Get<DynamicServer>().RefreshProfile();
    EXPECT_TRUE(run->Frames([&] { return profile.Id() == ownId; })) << "the real server is still heard";
    EXPECT_TRUE(profile.CheckReadyForBattle(false));
    EXPECT_TRUE(run->Panels()->HasPanel(UiPanel::MainMenu)) << "still in the menu, whatever has opened there";

    Get<BattleSettings>().Online = true;
    SayDamagedThenWhole(recording.roomJoined);
    EXPECT_EQ(Get<RoomManager>().RoomConnectionData()->Port, Address().relay);
}

}  // namespace Corvane::Falvora
