#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "server/Allowance.h"
#include "server/battles/Battle.h"
#include "server/players/Players.h"
#include "server/wire/CommandChannel.h"
#include "server/wire/Relay.h"

namespace Corvane::Falvora::Server {

/// Brings players together, fills their battles with computer pilots, follows the battles and pays for them.
class Rooms : public IBattleRoster {
public:
    struct CustomRoom {
        VessikRoomType type;
        int map, seconds, places;
    };

    Rooms(const Content& content, Players& players, CommandChannel& channel, Relay& relay, Random& random,
          double searchSeconds, const Clock& clock);

    void Search(int player, VessikRoomType type);
    void CancelSearch(int player);
    void Create(int player, const CustomRoom& wish);
    void Join(int player, int room);
    void Load(int player, int claimedPlayer);
    void TakeEvent(int player, int source, int target, BattleEvent event);
    void Leave(int player);
    /// Makes an entity of the player's battle jump at this battle time.
    void Teleport(int player, int entity, int milliseconds);
    /// As if all who search had waited long enough.
    void MatchEarly();
    /// Ends the player's battle as if its time were up.
    void FinishEarly(int player);

    /// Starts battles whose players have waited long enough, ends those that are over.
    void Update();

    int BattleBehind(int player, int pass) const override;
    int MasterOf(int battle) const override;
    bool SpeaksFor(int battle, int player, int participant) const override;
    bool Carries(int battle, int participant, int item) const override;
    void OnLinkLost(int battle, int player) override;

private:
    struct Searcher {
        int player;
        const Mode* mode;
        double since;
    };

    const Mode& ExpectMode(int player, VessikRoomType type);
    void ExpectLevel(int player, const Mode& mode);
    void ExpectPatience(int player);
    Battle& Open(const Battle::Settings& settings);
    Battle* FindRunning(const Mode& mode, double openedSince);
    Battle* FindOf(int player);
    const Battle* FindBattle(int battle) const;
    /// It begins, or goes on for long enough.
    bool IsWorthJoining(const Battle& battle) const;
    bool IsInBattle(int battle, int player) const;

    void StartBattles();
    void Enter(Battle& battle, int player, bool isNew);
    void AddBots(Battle& battle);
    std::string FreeBotName(const Battle& battle) const;
    std::string RelayAddress() const;
    void MakeRoom(Battle& battle, int team);
    void AssignBots(const Battle& battle);
    bool IsHeard(const Battle& battle, int player);
    bool CanTakeOver(const Battle& battle, int player);
    int FindNextMaster(const Battle& battle);
    void Appoint(Battle& battle, int master);
    void RelieveMaster(Battle& battle);
    void Finish(Battle& battle);
    /// What he has to be told of it. Without rewards if they could not be stored.
    std::vector<Json> Pay(const Battle& battle, const Participant& participant, std::vector<Json>& rewards);

    void TellAll(const Battle& battle, const Json& message, int except = 0);

    const Content& _content;
    Players& _players;
    CommandChannel& _channel;
    Relay& _relay;
    Random& _random;
    const double _searchSeconds;
    const Clock _clock;
    AllowanceOfEach _entries{20, 0.2};  // the others in a battle hear of each
    std::vector<Searcher> _searchers;
    std::map<int, double> _cameTooLate;               // when their last battle ended, of which they had little
    std::map<int, std::unique_ptr<Battle>> _battles;  // by number on the battle link
    int _lastRoom = 0;
    int _lastBot = 1'000'000'000;  // far above all players, however many guests sign in
};

}  // namespace Corvane::Falvora::Server
