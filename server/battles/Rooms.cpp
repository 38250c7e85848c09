#include "server/battles/Rooms.h"

#include <algorithm>
#include <array>
#include <limits>

#include "data/rooms/RoomEventId.h"
#include "engine/base/Crypto.h"
#include "engine/base/Log.h"
#include "server/battles/Payment.h"

namespace Corvane::Falvora::Server {

using namespace Kite;

namespace {

/// Nobody joins a battle for its last moments.
constexpr int WorthJoining = 90;
/// Results are looked at for half a minute.
constexpr int ForgottenAfter = 60;
constexpr int LoadingLimit = 180;
/// What there is to tell of a kill comes in several messages, and from several games. The one that decides a battle is
/// paid like any other.
constexpr double LastNews = 1;
/// Clients are heard every second. A master whose game or line pauses for longer keeps all others waiting.
constexpr double LongestPause = 3;
/// Whoever takes over has been heard since: friends on one line fall silent together.
constexpr double LatestSign = 1.5;
/// A master brings the computer pilots within seconds, and they soon take off again.
constexpr double LongestWithoutPilots = 20;

int MakePass() {
    std::array<std::uint8_t, 4> bytes;
    FillWithSecureRandom(bytes);
    int pass = 1;  // 0 is nobody's
    for (const std::uint8_t byte : bytes) pass = ((pass << 8) | byte) & std::numeric_limits<int>::max();
    return pass;
}

Json RoomEventOf(RoomEventId event, Json data = {}) {
    Json wire = {{"event", event}};
    if (!data.is_null()) wire["data"] = std::move(data);
    return ActionOf("RoomEvent", std::move(wire));
}

}  // namespace

Rooms::Rooms(const Content& content, Players& players, CommandChannel& channel, Relay& relay, Random& random,
             double searchSeconds, const Clock& clock)
    : _content(content),
      _players(players),
      _channel(channel),
      _relay(relay),
      _random(random),
      _searchSeconds(searchSeconds),
      _clock(clock) {}

// Finding each other.

const Mode& Rooms::ExpectMode(int player, VessikRoomType type) {
    if (type == VessikRoomType::All) {
        const int needed = _content.FindMode(VessikRoomType::TeamDeathMatch)->level;
        type = _players.Get(player).level < needed ? VessikRoomType::BeginnerTdm : VessikRoomType::TeamDeathMatch;
    }
    const Mode* mode = _content.FindMode(type);
    if (!mode || mode->players == 1)
        throw Refusal(VessikError::RoomNotAvailable, "Nobody plays mode " + std::to_string(int(type)));
    ExpectLevel(player, *mode);
    return *mode;
}

void Rooms::ExpectLevel(int player, const Mode& mode) {
    if (_players.Get(player).level < mode.level)
        throw Refusal(VessikError::RoomRequiresLevel, "You need level " + std::to_string(mode.level));
}

void Rooms::ExpectPatience(int player) {
    if (!_entries.Take(player, _clock.Seconds()))
        throw Refusal(VessikError::RoomDoubleCall, "You come and go too often");
}

void Rooms::Search(int player, VessikRoomType type) {
    const Mode& mode = ExpectMode(player, type);
    ExpectPatience(player);
    Leave(player);
    _channel.Tell(player, ActionOf("RoomWaitMatching", {{"avg_wait_time", int(_searchSeconds + 0.5)}}));
    const auto tooLate = _cameTooLate.extract(player);
    const double openedSince = tooLate ? tooLate.mapped() : 0;  // an older one could end as soon
    if (Battle* running = FindRunning(mode, openedSince)) return Enter(*running, player, false);
    _searchers.push_back({player, &mode, _clock.Seconds()});
}

void Rooms::CancelSearch(int player) {
    std::erase_if(_searchers, [player](const Searcher& searcher) { return searcher.player == player; });
}

void Rooms::StartBattles() {
    for (const Mode& mode : _content.modes) {
        const auto isOurs = [&mode](const Searcher& searcher) { return searcher.mode == &mode; };
        while (true) {
            const auto first = std::find_if(_searchers.begin(), _searchers.end(), isOurs);
            if (first == _searchers.end()) break;
            const bool isFull = std::count_if(_searchers.begin(), _searchers.end(), isOurs) >= mode.players;
            if (!isFull && _clock.Seconds() - first->since < _searchSeconds) break;

            Battle& battle = Open({&mode, _random.Element(mode.maps), mode.seconds, mode.players});
            while (battle.CountPlayers() < mode.players) {
                const auto next = std::find_if(_searchers.begin(), _searchers.end(), isOurs);
                if (next == _searchers.end()) break;
                const int player = next->player;
                _searchers.erase(next);
                Enter(battle, player, true);
            }
            AddBots(battle);
        }
    }
}

void Rooms::Create(int player, const CustomRoom& wish) {
    const Mode& mode = ExpectMode(player, wish.type);
    ExpectPatience(player);
    Leave(player);
    const auto maps = int(_content.answers.game["maps"].size());
    const int map = wish.map >= 1 && wish.map <= maps ? wish.map : mode.maps.front();
    Battle& battle =
        Open({&mode, map, std::clamp(wish.seconds, 60, 3600), std::clamp(wish.places, 2, mode.players), true});
    Enter(battle, player, true);
    AddBots(battle);
}

void Rooms::Join(int player, int room) {
    for (const auto& [id, battle] : _battles) {
        if (battle->room != room || battle->state == BattleState::Over) continue;
        if (battle->CountPlayers() >= battle->settings.places)
            throw Refusal(VessikError::FailedToJoinRoom, "The room is full");
        if (IsInBattle(id, player))
            return _channel.Tell(player, ActionOf("RoomJoined", battle->JoinedData(player, false, RelayAddress())));
        ExpectLevel(player, *battle->settings.mode);
        if (!IsWorthJoining(*battle)) throw Refusal(VessikError::RoomNotAvailable, "The battle is nearly over");
        if (!battle->TakesNewcomers(_clock.Seconds()))
            throw Refusal(VessikError::RoomNotAvailable, "Too many come at once");
        ExpectPatience(player);
        Battle& joined = *battle;
        Leave(player);
        return Enter(joined, player, false);
    }
    throw Refusal(VessikError::RoomNotFound, "There is no room " + std::to_string(room));
}

Battle& Rooms::Open(const Battle::Settings& settings) {
    int id = 0;
    while (id == 0 || _battles.contains(id)) id = _random.Range(1, 2'000'000'000);
    return *(_battles[id] = std::make_unique<Battle>(++_lastRoom, id, settings, _content, _clock.Seconds()));
}

Battle* Rooms::FindRunning(const Mode& mode, double openedSince) {
    for (const auto& [id, battle] : _battles) {
        if (battle->settings.mode == &mode && !battle->settings.isCustom && battle->openedAt >= openedSince &&
            IsWorthJoining(*battle) && battle->CountPlayers() < battle->settings.places &&
            battle->TakesNewcomers(_clock.Seconds()))
            return battle.get();
    }
    return nullptr;
}

bool Rooms::IsWorthJoining(const Battle& battle) const {
    return battle.state == BattleState::Waiting || (battle.state == BattleState::Running && battle.decidedAt == 0 &&
                                                    battle.finishAt - _clock.Seconds() >= WorthJoining);
}

Battle* Rooms::FindOf(int player) {
    for (const auto& [id, battle] : _battles) {
        const Participant* participant = battle->Find(player);
        if (participant && !participant->hasLeft) return battle.get();
    }
    return nullptr;
}

const Battle* Rooms::FindBattle(int battle) const {
    const auto found = _battles.find(battle);
    return found == _battles.end() ? nullptr : found->second.get();
}

std::string Rooms::RelayAddress() const {
    return "127.0.0.1:" + std::to_string(_relay.Port());
}

// Coming and going.

void Rooms::Enter(Battle& battle, int player, bool isNew) {
    if (!isNew) battle.newcomers.Take(_clock.Seconds());
    const int team = battle.TeamForPlayer(player);
    MakeRoom(battle, team);
    Participant entering = ParticipantOf(_players.Get(player), team, _content);
    if (const Participant* former = battle.Find(player)) entering.events = former->events;
    entering.pass = MakePass();
    entering.enteredAt = _clock.Seconds();
    std::erase_if(battle.participants, [player](const Participant& participant) { return participant.id == player; });
    battle.participants.push_back(std::move(entering));
    TellAll(battle, RoomEventOf(RoomEventId::PlayerJoined, battle.participants.back().ToWire()), player);
    _channel.Tell(player, ActionOf("RoomJoined", battle.JoinedData(player, isNew, RelayAddress())));
}

std::string Rooms::FreeBotName(const Battle& battle) const {
    const std::size_t count = _content.botNames.size();
    const auto first = std::size_t(_random.Range(0, int(count)));
    for (std::size_t offset = 0; offset < count; ++offset) {
        const std::string& name = _content.botNames[(first + offset) % count];
        const bool isTaken =
            std::any_of(battle.participants.begin(), battle.participants.end(), [&](const Participant& participant) {
                return !participant.hasLeft && participant.user["username"] == name;
            });
        if (!isTaken) return name;
    }
    return _content.botNames[first];
}

/// Computer pilots take the places that are free.
void Rooms::AddBots(Battle& battle) {
    int level = 1, rating = 0, players = 0;
    for (const Participant& participant : battle.participants) {
        if (participant.isBot || participant.hasLeft) continue;
        level = std::max(level, participant.user["level"].get<int>());
        rating += participant.rating;
        ++players;
    }
    if (players == 0) return;
    while (battle.CountPresent() < battle.settings.places) {
        battle.participants.push_back(MakeBot(++_lastBot, battle.SmallerTeam(), level, rating / players,
                                              FreeBotName(battle), battle.settings.mode->type, _content, _random));
        TellAll(battle, RoomEventOf(RoomEventId::PlayerJoined, battle.participants.back().ToWire()));
    }
}

/// A computer pilot gives up his place, of that team if it has one.
void Rooms::MakeRoom(Battle& battle, int team) {
    if (battle.CountPresent() < battle.settings.places) return;
    Participant* leaving = nullptr;
    for (Participant& participant : battle.participants) {
        if (!participant.isBot || participant.hasLeft) continue;
        if (!leaving || (leaving->team != team && participant.team == team)) leaving = &participant;
    }
    if (!leaving) return;
    leaving->hasLeft = true;
    _relay.DestroyAllOf(battle.id, leaving->id);  // the newcomer will never hear his name
    TellAll(battle, RoomEventOf(RoomEventId::PlayerLeft, {{"id", leaving->id}}));
    AssignBots(battle);
}

/// The master flies them all.
void Rooms::AssignBots(const Battle& battle) {
    if (battle.master != 0) _channel.Tell(battle.master, ActionOf("BotsEvent", battle.BotList()));
}

void Rooms::Load(int player, int claimedPlayer) {
    Battle* battle = FindOf(player);
    if (!battle) throw Refusal(VessikError::UserNotInRoom, "You are in no room");
    if (claimedPlayer != player) throw Refusal(VessikError::CannotRoomLoad, "This isn't your number");
    if (battle->state == BattleState::Over && !battle->Find(player)->isLoaded) {
        Leave(player);  // only now he listens: he is told why, and then sent home
        _channel.Tell(player, ErrorOf(VessikError::RoomNotAvailable, "The battle is over"));
        throw Refusal(VessikError::UserNotInRoom, "You are in no room");
    }
    if (battle->state == BattleState::Waiting) battle->Start(_clock.Seconds());
    if (battle->master == 0) Appoint(*battle, player);
    battle->Find(player)->isLoaded = true;

    // The end is told by the calendar. His clock or this one may have been set since he signed in.
    _channel.Tell(player, ActionOf("ServerTime", {{"time", _clock.UnixSeconds()}}));
    _channel.Tell(player, RoomEventOf(RoomEventId::RoomData, battle->RoomData(_clock)));
    _channel.Tell(player, ActionOf("MasterClientUpdate", {{"user_id", battle->master}}));
    _channel.Tell(player, RoomEventOf(RoomEventId::Start));
    if (battle->master == player) AssignBots(*battle);
}

void Rooms::Leave(int player) {
    CancelSearch(player);
    Battle* battle = FindOf(player);
    if (!battle) return;
    battle->Find(player)->hasLeft = true;
    if (battle->CountPlayers() == 0) {
        const int id = battle->id;
        _battles.erase(id);
        return _relay.Close(id);
    }
    _relay.Leave(battle->id, player);
    TellAll(*battle, RoomEventOf(RoomEventId::PlayerLeft, {{"id", player}}));
    if (battle->master == player) Appoint(*battle, FindNextMaster(*battle));
    if (battle->state != BattleState::Over) AddBots(*battle);
    AssignBots(*battle);
}

void Rooms::Teleport(int player, int entity, int milliseconds) {
    if (const Battle* battle = FindOf(player))
        _relay.PrepareTeleport(battle->id, std::uint8_t(entity), float(milliseconds) / 1000);
}

void Rooms::MatchEarly() {
    for (Searcher& searcher : _searchers) searcher.since -= _searchSeconds;
}

void Rooms::FinishEarly(int player) {
    Battle* battle = FindOf(player);
    if (battle && battle->state == BattleState::Running) Finish(*battle);
}

bool Rooms::IsHeard(const Battle& battle, int player) {
    return _relay.SilenceOf(battle.id, player) < LongestPause;
}

/// He can be heard, and nothing of what he did before is still to come.
bool Rooms::CanTakeOver(const Battle& battle, int player) {
    return _relay.SilenceOf(battle.id, player) < LatestSign && _relay.BackFor(battle.id, player) > LongestPause;
}

/// If possible one who can go on at once; then one who has never been relieved, or the longest ago. 0 if there is
/// nobody else who has loaded.
int Rooms::FindNextMaster(const Battle& battle) {
    int next = 0;
    std::pair<bool, double> best;
    for (const Participant& other : battle.participants) {
        if (other.isBot || other.hasLeft || !other.isLoaded || other.id == battle.master) continue;
        const std::pair rank(!CanTakeOver(battle, other.id), other.relievedAt);
        if (next != 0 && best <= rank) continue;
        next = other.id;
        best = rank;
    }
    return next;
}

void Rooms::Appoint(Battle& battle, int master) {
    battle.master = master;
    battle.masterSince = _clock.Seconds();
    if (master != 0) TellAll(battle, ActionOf("MasterClientUpdate", {{"user_id", master}}));
}

/// What a silent master steers stands still for all others, and so it does if he flies none of the computer pilots:
/// somebody else takes over. When he is back, he learns that he flies nobody any more.
void Rooms::RelieveMaster(Battle& battle) {
    const int former = battle.master;
    const double now = _clock.Seconds();
    const bool hasPilots = battle.CountPresent() > battle.CountPlayers();
    if (!hasPilots || _relay.PilotsRestFor(battle.id) < LongestPause) battle.pilotsMovedAt = now;
    const bool isIdle = now - std::max(battle.masterSince, battle.pilotsMovedAt) > LongestWithoutPilots;
    if (now - battle.masterSince < LongestPause || (IsHeard(battle, former) && !isIdle)) return;
    const int next = FindNextMaster(battle);
    if (!CanTakeOver(battle, next)) return;
    battle.Find(former)->relievedAt = now;
    _relay.HandOver(battle.id, former);
    Appoint(battle, next);
    _channel.Tell(former, ActionOf("BotsEvent", {{"data", {{"bots", Json::array()}}}}));
    AssignBots(battle);
}

void Rooms::OnLinkLost(int battle, int player) {
    const Battle* found = FindBattle(battle);
    if (!found || found != FindOf(player)) return;
    if (found->state == BattleState::Over) return;  // he reads his result, or will when he is back
    _channel.Tell(player, RoomEventOf(RoomEventId::PlayerDisconnect));
    Leave(player);
}

bool Rooms::IsInBattle(int battle, int player) const {
    const Battle* found = FindBattle(battle);
    const Participant* participant = found ? found->Find(player) : nullptr;
    return participant && !participant->isBot && !participant->hasLeft;
}

int Rooms::BattleBehind(int player, int pass) const {
    for (const auto& [id, battle] : _battles) {
        if (IsInBattle(id, player) && battle->Find(player)->pass == pass) return id;
    }
    return 0;
}

int Rooms::MasterOf(int battle) const {
    const Battle* found = FindBattle(battle);
    return found ? found->master : 0;
}

bool Rooms::SpeaksFor(int battle, int player, int participant) const {
    if (participant == player) return true;
    const Battle* found = FindBattle(battle);
    if (!found || found->master != player) return false;
    const Participant* other = found->Find(participant);
    return participant < 0 || (other && other->isBot && !other->hasLeft);
}

bool Rooms::Carries(int battle, int participant, int item) const {
    if (participant < 0) return _content.items.contains(item);  // the map's guns are on nobody's list
    const Battle* found = FindBattle(battle);
    const Participant* owner = found ? found->Find(participant) : nullptr;
    return owner && owner->Has(item) && ItemGroup::IsWeapon(_content.ItemOf(item).group);
}

void Rooms::TellAll(const Battle& battle, const Json& message, int except) {
    for (const Participant& participant : battle.participants) {
        if (!participant.isBot && !participant.hasLeft && participant.isLoaded && participant.id != except)
            _channel.Tell(participant.id, message);
    }
}

// What happens in a battle.

void Rooms::TakeEvent(int player, int source, int target, BattleEvent event) {
    Battle* battle = FindOf(player);
    if (!battle) throw Refusal(VessikError::UserNotInRoom, "You are in no room");
    // Those of the last moment were on their way when it ended: no fault of his.
    if (battle->state == BattleState::Over && event != BattleEvent::Survivor) return;
    if (battle->state == BattleState::Running && !battle->StillCounts(target, event)) return;
    // Nobody has survived it before the end.
    const BattleState expected = event == BattleEvent::Survivor ? BattleState::Over : BattleState::Running;
    if (battle->state != expected || !battle->referee.Counts(event))
        throw Refusal(VessikError::RoomEventNotAvailable, EnumToText(event) + " doesn't count");
    if (!battle->Find(source)) throw Refusal(VessikError::RoomEventUserAbsent, "Nobody here has this number");
    if (!battle->Find(target)) throw Refusal(VessikError::RoomEventTargetAbsent, "Nobody here has this number");
    const bool areRivals =
        battle->settings.mode->teams ? battle->Find(source)->team != battle->Find(target)->team : source != target;
    const bool isMaster = battle->master == player;
    // What a pilot did just before he left may be told afterwards.
    const bool speaksForSource = source == player || (isMaster && battle->Find(source)->isBot);
    const Referee::Report report{event, source, target, player, areRivals, speaksForSource, isMaster};
    if (!battle->referee.Believes(report, _clock.Seconds())) {
        if (battle->Find(player)->relievedAt > 0) return;  // he may not have heard that others fly his pilots now
        throw Refusal(VessikError::RoomEventNotAvailable, "You can't tell of " + EnumToText(event));
    }

    event = battle->StepOfStreak(report, _clock.Seconds());
    if (battle->state == BattleState::Running) battle->Record(source, target, event);
    TellAll(*battle,
            RoomEventOf(RoomEventId::LogicEvent, {{"user_id", source}, {"target_id", target}, {"event_key", event}}));
}

void Rooms::Update() {
    StartBattles();
    const double now = _clock.Seconds();
    std::vector<int> forgotten;
    for (const auto& [id, battle] : _battles) {
        battle->ForgetVisitors();
        if (battle->state == BattleState::Running) {
            if (battle->decidedAt == 0 && battle->IsDecided(now)) battle->decidedAt = now;  // for good, whoever leaves
            const bool isAllTold = battle->decidedAt > 0 && now - battle->decidedAt > LastNews;
            isAllTold || now >= battle->finishAt ? Finish(*battle) : RelieveMaster(*battle);
        }
        const bool nobodyCame = battle->state == BattleState::Waiting && now >= battle->openedAt + LoadingLimit;
        if (nobodyCame || (battle->state == BattleState::Over && now >= battle->finishAt + ForgottenAfter))
            forgotten.push_back(id);
    }
    for (const int id : forgotten) {
        _battles.erase(id);
        _relay.Close(id);
    }
}

void Rooms::Finish(Battle& battle) {
    const double now = _clock.Seconds();
    std::map<int, Outcome> outcomes;
    for (const Participant& participant : battle.participants) {
        outcomes[participant.id] = battle.OutcomeFor(participant);
        const bool cameTooLate = now - participant.enteredAt < WorthJoining;
        if (cameTooLate && !participant.isBot && !participant.hasLeft) _cameTooLate[participant.id] = now;
    }
    battle.state = BattleState::Over;

    Json stats = Json::array();
    std::map<int, std::vector<Json>> news;
    for (Participant& participant : battle.participants) {
        const bool teams = battle.settings.mode->teams;
        if (outcomes[participant.id] == Outcome::Victory)
            ++participant.events[teams ? BattleEvent::StandartTeamDeathMatchWin : BattleEvent::DeathMatchWin];
        if (outcomes[participant.id] == Outcome::Defeat)
            ++participant.events[teams ? BattleEvent::StandartTeamDeathMatchLose : BattleEvent::DeathMatchLose];
        if (!participant.events.contains(BattleEvent::Death)) ++participant.events[BattleEvent::Survivor];
        std::vector<Json> rewards;
        if (!participant.isBot && !participant.hasLeft && participant.isLoaded)
            news[participant.id] = Pay(battle, participant, rewards);
        stats.push_back({{"user_id", participant.id}, {"statistic", participant.EventPairs()}, {"rewards", rewards}});
    }

    for (const auto& [player, messages] : news) {
        _channel.Tell(player, RoomEventOf(RoomEventId::Finish));
        _channel.Tell(player, RoomEventOf(RoomEventId::ResultStat, {{"result", outcomes[player]}, {"stat", stats}}));
        _channel.Tell(player, messages);
    }
    battle.finishAt = now;
}

std::vector<Json> Rooms::Pay(const Battle& battle, const Participant& participant, std::vector<Json>& rewards) {
    const double began = battle.finishAt - battle.settings.seconds;
    const int secondsPlayed = int(_clock.Seconds() - std::max(began, participant.enteredAt));
    try {
        rewards = RewardsFor(battle, participant, _content, _clock.UnixSeconds());
        return _players.Act(participant.id,
                            [&](Turn& turn) { Settle(turn, battle, participant, rewards, secondsPlayed); });
    } catch (const std::exception& error) {
        Log::Error("The battle of player " + std::to_string(participant.id) + " can't be stored: " + error.what());
        rewards.clear();
        return {ErrorOf(VessikError::Unknown, "The battle could not be stored")};
    }
}

}  // namespace Corvane::Falvora::Server
