#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "server/Allowance.h"
#include "server/Clock.h"
#include "server/Turn.h"
#include "server/battles/Referee.h"
#include "server/content/Content.h"
#include "server/players/Player.h"
#include "server/wire/Json.h"

namespace Corvane::Falvora::Server {

/// Somebody in a battle: a player or a computer pilot.
struct Participant {
    int id;
    bool isBot;
    int team;
    int rating;
    Json user;  // in the words of the wire, without the counts
    std::map<BattleEvent, int> events;
    double enteredAt = 0;
    bool isLoaded = false;  // a player whose map stands
    bool hasLeft = false;   // his score still counts for his side
    int pass = 0;           // a player's own number, by which the battle link knows him
    double relievedAt = 0;  // as master, of which he may not have heard; 0: never

    Json ToWire() const;
    Json EventPairs() const;
    int Kills() const;
    bool Has(int item) const;
};

Participant ParticipantOf(const Player& player, int team, const Content& content);
/// A computer pilot fit for opponents of this level. In a race he flies unarmed: else whoever leads, mostly the player,
/// is shot down from behind at the first gate.
Participant MakeBot(int id, int team, int level, int rating, const std::string& name, VessikRoomType mode,
                    const Content& content, Random& random);

enum class BattleState { Waiting = 0, Running = 1, Over = 2 };
enum class Outcome { Defeat = 0, Victory = 1, Tie = 2 };

/// One battle room: who is in it, what has happened, and who has won.
class Battle {
public:
    struct Settings {
        const Mode* mode;
        int map;
        int seconds;
        int places;
        bool isCustom = false;
    };

    Battle(int room, int id, const Settings& settings, const Content& content, double now);

    const int room;  // number on the game server
    const int id;    // number on the battle link
    const Settings settings;
    // By the server's even time: a clock that is set changes no battle.
    const double openedAt;
    double finishAt = 0;
    double decidedAt = 0;  // by points, while it still runs for a moment; 0: not yet
    BattleState state = BattleState::Waiting;
    int master = 0;
    double masterSince = 0;
    double pilotsMovedAt = 0;  // or there were none
    std::vector<Participant> participants;
    Referee referee;
    /// Who joins it while it runs. All others are told of each, and of the pilots that make room and come back.
    Allowance newcomers{10, 0.5};

    Participant* Find(int participant);
    const Participant* Find(int participant) const;
    int CountPlayers() const;
    int CountPresent() const;
    /// Few at once, and no more than the list of all who were there can hold.
    bool TakesNewcomers(double now) const;
    /// The one with fewer participants.
    int SmallerTeam() const;
    /// The one with fewer people. Whoever comes back goes where his points are.
    int TeamForPlayer(int player) const;

    void Start(double now);
    /// As what it counts. When two fall at once, each on another client, neither client knows of the other: both tell
    /// the same step of the streak of whoever has brought them down.
    BattleEvent StepOfStreak(const Referee::Report& report, double now);
    /// Credits the one whom it concerns.
    void Record(int source, int target, BattleEvent event);
    bool IsDecided(double now) const;
    /// First blood does only once, though another may tell of his before he hears of it. When the battle is decided,
    /// what brings no points still counts, and what belongs to the last kill: who has helped, and that a gun was a
    /// ship's. But nobody else reaches the goal by it.
    bool StillCounts(int target, BattleEvent event) const;
    /// Those who came and went without a point, but for the last ones: news of them may still arrive.
    void ForgetVisitors();

    int ScoreOf(const Participant& participant) const;
    /// Without teams the better half of those who are still there wins, with all who are level with its last one, but
    /// nobody without a point.
    Outcome OutcomeFor(const Participant& participant) const;
    /// From 0 for the best of the own side.
    int PlacementOf(const Participant& participant) const;

    /// For him alone: with this number he can greet the relay.
    Json JoinedData(int player, bool isNew, const std::string& relay) const;
    Json RoomData(const Clock& clock) const;
    Json BotList() const;

private:
    struct NextStep {
        std::size_t step = 0;
        double until = 0;
    };

    int CountIn(int team, bool withBots) const;
    int ScoreOfSide(const Participant& participant) const;

    std::map<std::pair<int, BattleEvent>, NextStep> _nextSteps;  // by participant and the first event of the streak
};

}  // namespace Corvane::Falvora::Server
