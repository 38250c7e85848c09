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

/// What can happen in a battle, with what it pays. Returns their keys by name.
static std::map<std::string, int> LoadEvents(const Field& list, RewardReader& rewards, Content& content) {
    std::map<std::string, int> events;
    Json& game = content.answers.game;
    game["rewards"] = Json::array();
    game["game_events"] = Json::array();
    for (const Field& event : list.List()) {
        const int key = event["key"].Integer(1, 49);
        if (!events.emplace(event["name"].Text(), key).second) event["name"].Fail("is there twice");
        const std::vector<Json> paid = rewards.ReadOf(event);
        Json keys = Json::array();
        if (!paid.empty()) {
            keys.push_back(key);
            game["rewards"].push_back({{"key", key}, {"data", paid}});
        }
        game["game_events"].push_back({{"key", key}, {"name", event["name"].Text()}, {"rewards", keys}});
        content.eventRewards[key] = paid;
    }
    return events;
}

static void LoadMode(const Field& field, const std::set<int>& maps, const std::map<std::string, int>& events,
                     Content& content) {
    field.AllowOnly({"type", "name", "level", "max_level", "maps", "teams", "players", "seconds", "win", "scores"});
    Mode mode{field["type"].Integer(1),
              field["name"].Text(),
              field["level"].Integer(1),
              {},
              field["teams"].Flag(),
              field["players"].Integer(1, 20),
              field["seconds"].Integer(30, 3600),
              field["win"].Integer(1),
              {}};
    for (const Field& map : field["maps"].List()) {
        if (!maps.contains(map.Integer())) map.Fail("is no map");
        mode.maps.push_back(map.Integer());
    }
    if (mode.maps.empty()) field["maps"].Fail("needs a map");
    Json scores = Json::array();
    for (const auto& [name, points] : field["scores"].Members()) {
        if (!events.contains(name)) points.Fail("is no battle event");
        mode.scores[events.at(name)] = points.Integer();
        scores.push_back({{"event_key", events.at(name)}, {"count", points.Integer()}});
    }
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
    const std::map<std::string, int> events = LoadEvents(file["events"], rewards, content);
    content.answers.game["game_types"] = Json::array();
    for (const Field& mode : file["modes"].List()) LoadMode(mode, maps, events, content);
    LoadRating(file["rating"], content);
    for (const Field& name : file["bots"].List()) content.botNames.push_back(name.Text());
}

}  // namespace Corvane::Falvora::Server
