#include "server/content/BattleContent.h"

#include <set>

#include "server/content/RewardReader.h"

namespace Corvane::Falvora::Server {

/// Returns their numbers.
static std::set<int> LoadMaps(const Field& list, Content& content) {
    std::set<int> maps;
    Json& answer = content.answers.game["maps"] = Json::array();
    for (const Field& map : list.List()) {
        if (!maps.insert(map["id"].Integer(1)).second) map["id"].Fail("is taken by another map");
        answer.push_back({{"id", map["id"].Integer()}, {"name", map["name"].Text()}, {"map_id", map["name"].Text()}});
    }
    return maps;
}

static BattleEvent EventNamed(const std::string& name, const Field& field) {
    const auto event = Kite::EnumFromText<BattleEvent>(name);
    if (!event) field.Fail("is no battle event");
    return *event;
}

/// What each event pays.
static void LoadEvents(const Field& list, RewardReader& rewards, Content& content) {
    Json& game = content.answers.game;
    game["rewards"] = Json::array();
    game["game_events"] = Json::array();
    for (const Field& field : list.List()) {
        field.AllowOnly({"name", "reward"});
        const BattleEvent event = EventNamed(field["name"].Text(), field["name"]);
        const std::vector<Json> paid = rewards.ReadAmountsOf(field);
        if (!content.eventRewards.emplace(event, paid).second) field["name"].Fail("is there twice");
        Json keys = Json::array();
        if (!paid.empty()) {
            keys.push_back(event);
            game["rewards"].push_back({{"key", event}, {"data", paid}});
        }
        game["game_events"].push_back({{"key", event}, {"name", field["name"].Text()}, {"rewards", keys}});
    }
}

static VessikRoomType ModeNamed(const Field& name) {
    const auto type = Kite::EnumFromText<VessikRoomType>(name.Text());
    if (!type) name.Fail("is no game mode");
    return *type;
}

/// An assist that follows another at once is told as part of a streak, and scores like any other.
static std::map<BattleEvent, int> ReadScores(const Field& list) {
    using enum BattleEvent;
    std::map<BattleEvent, int> scores;
    for (const auto& [name, points] : list.Members()) scores[EventNamed(name, points)] = points.Integer();
    if (scores.contains(Assist))
        for (BattleEvent streak : {AssistStreak2, AssistStreak3, AssistStreak4, AssistStreak5})
            scores[streak] = scores[Assist];
    return scores;
}

static void LoadMode(const Field& field, const std::set<int>& maps, Content& content) {
    field.AllowOnly(
        {"name", "level", "max_level", "maps", "teams", "players", "seconds", "win", "win_after", "scores"});
    Mode mode{ModeNamed(field["name"]), field["level"].Integer(1),       {},
              field["teams"].Flag(),    field["players"].Integer(1, 20), field["seconds"].Integer(30, 3600),
              field["win"].Integer(1),  ReadScores(field["scores"])};
    if (content.FindMode(mode.type)) field["name"].Fail("is there twice");
    mode.secondsToWin = field.Integer("win_after", 0);
    for (const Field& map : field["maps"].List()) {
        if (!maps.contains(map.Integer())) map.Fail("is no map");
        mode.maps.push_back(map.Integer());
    }
    if (mode.maps.empty()) field["maps"].Fail("needs a map");
    Json scores = Json::array();
    for (const auto& [event, points] : mode.scores) scores.push_back({{"event_key", event}, {"count", points}});
    // In flight, clients show the badges of these events alone.
    for (const auto& [event, rewards] : content.eventRewards)
        if (!rewards.empty() && !mode.scores.contains(event)) scores.push_back({{"event_key", event}, {"count", 0}});
    // Clients show a card for each, and what is played alone has no room to lead to.
    if (mode.players > 1) {
        content.answers.game["game_types"].push_back({{"room_type", mode.type},
                                                      {"required_level", mode.level},
                                                      {"max_level", field.Integer("max_level", 50)},
                                                      {"maps", mode.maps},
                                                      {"player_available_events", scores},
                                                      {"count_to_win", mode.countToWin}});
    }
    content.modes.push_back(std::move(mode));
}

static void LoadRating(const Field& list, Content& content) {
    Json& answer = content.answers.game["mmr_table"] = Json::array();
    for (const Field& field : list.List()) {
        RatingCohort cohort{field["below"].Integer(1), {}, {}};
        for (const Field& points : field["wins"].List()) cohort.wins.push_back(points.Integer(0, 100));
        for (const Field& points : field["loses"].List()) cohort.loses.push_back(points.Integer(-100, 0));
        if (cohort.wins.empty() || cohort.loses.empty()) field.Fail("needs points for wins and loses");
        answer.push_back({{"less", cohort.below}, {"loses", cohort.loses}, {"wins", cohort.wins}});
        content.rating.push_back(std::move(cohort));
    }
}

void LoadBattle(const Field& file, RewardReader& rewards, Content& content) {
    file.AllowOnly({"maps", "events", "modes", "rating", "bots"});
    const std::set<int> maps = LoadMaps(file["maps"], content);
    LoadEvents(file["events"], rewards, content);
    content.answers.game["game_types"] = Json::array();
    for (const Field& mode : file["modes"].List()) LoadMode(mode, maps, content);
    LoadRating(file["rating"], content);
    for (const Field& name : file["bots"].List()) content.botNames.push_back(name.Text());
}

}  // namespace Corvane::Falvora::Server
