#include "server/battles/Battle.h"

#include <algorithm>

#include "server/players/Hangar.h"
#include "server/players/Profile.h"

namespace Corvane::Falvora::Server {

Json Participant::EventPairs() const {
    Json pairs = Json::array();
    for (const auto& [event, count] : events) pairs.push_back({event, count});
    return pairs;
}

Json Participant::ToWire() const {
    Json wire = user;
    if (hasLeft) wire["inventory"] = Inventory().ToWire();  // many may have come and gone, and the list is one message
    wire["statistics"] = EventPairs();
    wire["active"] = !hasLeft;
    return wire;
}

int Participant::Kills() const {
    int kills = 0;
    for (const auto& [event, count] : events) {
        if (event == BattleEvent::Kill || IsKillStreak(event)) kills += count;
    }
    return kills;
}

static Json UserOf(int id, bool isBot, const std::string& name, int level, int team, int rating,
                   const Inventory& inventory) {
    return {{"username", name}, {"level", level},   {"id", id},      {"is_bot", isBot},
            {"team", team},     {"active_item", 0}, {"mmr", rating}, {"inventory", inventory.ToWire()}};
}

bool Participant::Has(int item) const {
    constexpr std::size_t idAndKey = 0, key = 1;
    return std::ranges::any_of(user["inventory"]["items"],
                               [item](const Json& raw) { return raw[idAndKey][key] == item; });
}

Participant ParticipantOf(const Player& player, int team, const Content& content) {
    const Inventory inventory = BattleInventoryOf(player, content);
    return {player.id,
            false,
            team,
            player.rating,
            UserOf(player.id, false, player.name, player.level, team, player.rating, inventory),
            {}};
}

/// Computer pilots can't aim bombs, and are harmless without a missile: that is what their first slot takes.
static const Item& ChooseWeapon(const Slot& slot, const Content& content, Random& random) {
    using namespace ItemGroup;
    constexpr int missiles[] = {MISSILES_S_KEY, MISSILES_L_KEY, MISSILES_M_KEY, MISSILES_H_KEY};
    constexpr int bombs[] = {BOMBS_S_KEY, BOMBS_L_KEY, BOMBS_M_KEY, BOMBS_H_KEY};
    std::vector<int> keys = slot.accepts;
    std::erase_if(keys, [&](int key) {
        const int group = content.ItemOf(key).group;
        return slot.id == "1" ? std::ranges::count(missiles, group) == 0 : std::ranges::count(bombs, group) > 0;
    });
    return content.ItemOf(random.Element(keys.empty() ? slot.accepts : keys));
}

Participant MakeBot(int id, int team, int level, int rating, const std::string& name, VessikRoomType mode,
                    const Content& content, Random& random) {
    constexpr int secondTier = 7, thirdTier = 16, ratingPerUpgrade = 70;
    std::vector<const Item*> hangar;
    for (int tier = level < secondTier ? 1 : level < thirdTier ? 2 : 3; hangar.empty() && tier > 0; --tier) {
        for (const auto& [key, item] : content.items) {
            const bool isOnSale = content.bundles.contains(key);
            if (item.group == ItemGroup::PLANES_KEY && item.level == tier && isOnSale) hangar.push_back(&item);
        }
    }
    if (hangar.empty()) hangar.push_back(&content.ItemOf(content.newPlayer.aircraft));

    // Built like a player's own aircraft, with the same hands.
    Player pilot;
    const Item& aircraft = *random.Element(hangar);
    const int aircraftId = AddItem(pilot, aircraft).id;
    const int upgrades = std::clamp((rating - content.newPlayer.rating) / ratingPerUpgrade, 0, 5);
    for (std::size_t slot = 0; slot < aircraft.slots.size(); ++slot) {
        if (aircraft.slots[slot].accepts.empty()) continue;
        const Item& choice = ChooseWeapon(aircraft.slots[slot], content, random);
        const bool isWeapon = ItemGroup::IsWeapon(choice.group);
        if (isWeapon && mode == VessikRoomType::PathFlight) continue;
        OwnedItem& item = AddItem(pilot, choice);
        if (isWeapon) std::fill(item.upgrades.begin(), item.upgrades.end(), upgrades);
        PutIntoSlot(pilot, aircraftId, int(slot), item.id);
    }
    OwnedItem& plane = pilot.items.at(aircraftId);
    std::fill(plane.upgrades.begin(), plane.upgrades.end(), upgrades);
    plane.equippedIn = aircraftId;  // as if it stood in a kit

    const Inventory inventory = BattleInventoryOf(pilot, content);
    return {id, true, team, rating, UserOf(id, true, name, level, team, rating, inventory), {}};
}

Battle::Battle(int room, int id, const Settings& settings, const Content& content, double now)
    : room(room), id(id), settings(settings), openedAt(now), referee(*settings.mode, content) {}

Participant* Battle::Find(int participant) {
    return const_cast<Participant*>(static_cast<const Battle*>(this)->Find(participant));
}

const Participant* Battle::Find(int participant) const {
    const auto found = std::find_if(participants.begin(), participants.end(),
                                    [participant](const Participant& other) { return other.id == participant; });
    return found == participants.end() ? nullptr : &*found;
}

int Battle::CountPlayers() const {
    return int(std::count_if(participants.begin(), participants.end(),
                             [](const Participant& other) { return !other.isBot && !other.hasLeft; }));
}

int Battle::CountPresent() const {
    return int(std::count_if(participants.begin(), participants.end(),
                             [](const Participant& other) { return !other.hasLeft; }));
}

bool Battle::TakesNewcomers(double now) const {
    constexpr std::size_t MostParticipants = 150;  // one message tells a client of them, with all that they have done
    return newcomers.IsLeft(now) && participants.size() < MostParticipants;
}

int Battle::CountIn(int team, bool withBots) const {
    return int(std::ranges::count_if(participants, [&](const Participant& participant) {
        return participant.team == team && !participant.hasLeft && (withBots || !participant.isBot);
    }));
}

int Battle::SmallerTeam() const {
    return CountIn(0, true) <= CountIn(1, true) ? 0 : 1;
}

int Battle::TeamForPlayer(int player) const {
    if (const Participant* former = Find(player); former && !former->events.empty()) return former->team;
    if (CountIn(0, false) == CountIn(1, false)) return SmallerTeam();
    return CountIn(0, false) < CountIn(1, false) ? 0 : 1;
}

void Battle::Start(double now) {
    state = BattleState::Running;
    finishAt = now + settings.seconds;
    referee.Begin(now);
}

BattleEvent Battle::StepOfStreak(const Referee::Report& report, double now) {
    using enum BattleEvent;
    static const std::vector<BattleEvent> streaks[] = {
        {Kill, KillStreak2, KillStreak3, KillStreak4, KillStreak5, KillStreak6},
        {Assist, AssistStreak2, AssistStreak3, AssistStreak4, AssistStreak5}};
    for (const auto& streak : streaks) {
        if (report.event == Death) _nextSteps.erase({report.source, streak.front()});
        const auto told = std::size_t(std::ranges::find(streak, report.event) - streak.begin());
        if (told == streak.size()) continue;
        NextStep& next = _nextSteps[{report.target, streak.front()}];
        const std::size_t step = std::max(told, now < next.until ? next.step : 0);
        next = {step + 1, now + LongestStreakPause};
        return step < streak.size() ? streak[step] : streak.front();
    }
    return report.event;
}

void Battle::Record(int source, int target, BattleEvent event) {
    if (Participant* credited = Find(event == BattleEvent::Death ? source : target)) ++credited->events[event];
}

int Battle::ScoreOf(const Participant& participant) const {
    int score = 0;
    for (const auto& [event, points] : settings.mode->scores) {
        const auto count = participant.events.find(event);
        if (count != participant.events.end()) score += count->second * points;
    }
    return score;
}

int Battle::ScoreOfSide(const Participant& participant) const {
    if (!settings.mode->teams) return ScoreOf(participant);
    int score = 0;
    for (const Participant& other : participants) {
        if (other.team == participant.team) score += ScoreOf(other);
    }
    return score;
}

void Battle::ForgetVisitors() {
    const auto isVisitor = [this](const Participant& other) { return other.hasLeft && ScoreOf(other) == 0; };
    auto surplus = std::ranges::count_if(participants, isVisitor) - settings.places;
    std::erase_if(participants, [&](const Participant& other) { return isVisitor(other) && surplus-- > 0; });
}

/// By points. Whoever lies about his deaths, or as master about ships, wins no sooner than the best could.
bool Battle::IsDecided(double now) const {
    return now - (finishAt - settings.seconds) >= settings.mode->secondsToWin &&
           std::any_of(participants.begin(), participants.end(), [this](const Participant& participant) {
               const bool canWin = settings.mode->teams || !participant.hasLeft;
               return canWin && ScoreOfSide(participant) >= settings.mode->countToWin;
           });
}

bool Battle::StillCounts(int target, BattleEvent event) const {
    const auto wasFaster = [&](const Participant& other) { return other.id != target && other.events.contains(event); };
    if (event == BattleEvent::FirstBlood && std::ranges::any_of(participants, wasFaster)) return false;
    const auto points = settings.mode->scores.find(event);
    if (decidedAt == 0 || points == settings.mode->scores.end()) return true;
    const bool isOfLastKill = event == BattleEvent::Assist || IsAssistStreak(event) ||
                              event == BattleEvent::MothershipCannonKill;  // told as air defence before
    const Participant* credited = Find(target);
    const int score = credited ? ScoreOfSide(*credited) : 0, needed = settings.mode->countToWin;
    return isOfLastKill && (score >= needed || score + points->second < needed);
}

Outcome Battle::OutcomeFor(const Participant& participant) const {
    const int own = ScoreOfSide(participant);
    int rivals = 0, better = 0, worse = 0;
    for (const Participant& other : participants) {
        const bool isRival =
            settings.mode->teams ? other.team != participant.team : other.id != participant.id && !other.hasLeft;
        if (!isRival) continue;
        const int score = ScoreOfSide(other);
        ++rivals;
        better += score > own;
        worse += score < own;
    }
    if (rivals == 0) worse = own > 0;
    if (better == 0 && worse == 0) return Outcome::Tie;
    return own == 0 || 2 * better > rivals ? Outcome::Defeat : Outcome::Victory;
}

int Battle::PlacementOf(const Participant& participant) const {
    return int(std::count_if(participants.begin(), participants.end(), [&](const Participant& other) {
        const bool counts = settings.mode->teams ? other.team == participant.team : !other.hasLeft;
        return counts && ScoreOf(other) > ScoreOf(participant);
    }));
}

Json Battle::JoinedData(int player, bool isNew, const std::string& relay) const {
    return {{"map_id", settings.map},           {"id", room},
            {"unique_id", std::to_string(id)},  {"int_unique_id", Find(player)->pass},
            {"custom", settings.isCustom},      {"is_new", isNew},
            {"room_type", settings.mode->type}, {"taurel", relay}};
}

Json Battle::RoomData(const Clock& clock) const {
    // Rounded but once, so that it is the same for all, whenever they load.
    const auto finishDate = std::int64_t(clock.UnixTime() + finishAt - clock.Seconds());
    const std::int64_t left = finishDate - clock.UnixSeconds();
    Json users = Json::array();
    // Those who have left, too: news of what they did may still come, and count for their team.
    for (const Participant& participant : participants) users.push_back(participant.ToWire());
    Json events = Json::array();
    for (const BattleEvent event : Kite::EnumValues<BattleEvent>()) {
        if (referee.Counts(event)) events.push_back(event);
    }
    return {{"id", room},
            {"unique_id", std::to_string(id)},
            {"int_unique_id", id},
            {"room_type", settings.mode->type},
            {"users", users},
            {"state", state},
            {"current_second", state == BattleState::Running ? settings.seconds - left : 0},
            {"finish_at", finishDate},
            {"is_team_required", settings.mode->teams},
            {"custom", settings.isCustom},
            {"creator_level", 1},
            {"required_level", settings.isCustom ? 1 : settings.mode->level},
            {"settings",
             {{"map_id", settings.map}, {"round_seconds", settings.seconds}, {"max_users_count", settings.places}}},
            {"available_events", events}};
}

Json Battle::BotList() const {
    Json bots = Json::array();
    for (const Participant& participant : participants) {
        if (participant.isBot && !participant.hasLeft) bots.push_back({{"id", participant.id}});
    }
    return {{"data", {{"bots", bots}}}};
}

}  // namespace Corvane::Falvora::Server
