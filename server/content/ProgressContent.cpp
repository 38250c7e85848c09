#include "server/content/ProgressContent.h"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <set>
#include <sstream>

#include "server/content/RewardReader.h"

namespace Corvane::Falvora::Server {

static std::int64_t SecondsOfDay(const Field& field) {
    int year = 0, month = 0, day = 0;
    char dash = 0, dash2 = 0;
    std::istringstream text(field.Text());
    text >> year >> dash >> month >> dash2 >> day;
    const std::chrono::year_month_day date{std::chrono::year(year), std::chrono::month(static_cast<unsigned>(month)),
                                           std::chrono::day(static_cast<unsigned>(day))};
    if (!text || dash != '-' || dash2 != '-' || !date.ok()) field.Fail("should be a date like 2026-12-31");
    return std::chrono::sys_days(date).time_since_epoch().count() * SecondsPerDay;
}

static void LoadLevels(const Field& field, RewardReader& rewards, Content& content) {
    field.AllowOnly({"count", "experience", "power", "health", "reward", "milestones"});
    const std::vector<Json> usual = rewards.ReadAmountsOf(field);
    field["milestones"].AllowOnly({"every", "reward"});
    const std::vector<Json> milestone = rewards.ReadOf(field["milestones"]);
    const int every = field["milestones"]["every"].Integer(1);
    content.answers.game["levels"] = Json::array();
    for (int number = 1; number <= field["count"].Integer(1, 1000); ++number) {
        Level level;
        level.experience =
            int(std::lround(field["experience"].Integer(1) * std::pow(number, field["power"].Number(0, 3)) / 10)) * 10;
        if (number > 1) {
            for (Json reward : usual) {
                reward["value"] = reward["value"].get<int>() * number;
                level.rewards.push_back(reward);
            }
            if (number % every == 0) level.rewards.insert(level.rewards.end(), milestone.begin(), milestone.end());
        }
        content.answers.game["levels"].push_back({{"level", number},
                                                  {"base_hp", field["health"].Integer(1)},
                                                  {"exp_needed", level.experience},
                                                  {"reward", level.rewards}});
        content.levels.push_back(std::move(level));
    }
}

/// Players' progress is kept by key.
static void ExpectOwnKeys(const Field& list) {
    std::set<int> keys;
    for (const Field& entry : list.List())
        if (!keys.insert(entry["key"].Integer(1)).second) entry["key"].Fail("is there twice");
}

/// The client has one page for each of the two, and finds its quest by this name.
static void ExpectOwnPages(const Field& quests) {
    std::set<bool> taken;
    for (const Field& quest : quests.List()) {
        const std::string name = quest["name"].Text();
        const bool isDaily = name.find("Daily") != name.npos, isWeekly = name.find("Weekly") != name.npos;
        if (isDaily == isWeekly || !taken.insert(isDaily).second)
            quest["name"].Fail("should be Daily or Weekly, each once");
    }
}

/// The client has no more places to show them.
static void ExpectAtMost(std::size_t places, const Field& list) {
    if (list.List().size() > places) list.Fail("should have " + std::to_string(places) + " entries at most");
}

static Quest ReadQuest(const Field& field, RewardReader& rewards) {
    Quest quest{field["key"].Integer(1), field["name"].Text(), field["days"].Integer(1), {}, {}};
    ExpectOwnKeys(field["tasks"]);
    for (const Field& task : field["tasks"].List()) {
        task.AllowOnly({"key", "name", "goal", "score", "reward"});
        if (std::ranges::find(QuestTask::Kinds, task["name"].Text()) == std::end(QuestTask::Kinds))
            task["name"].Fail("is no task");
        quest.tasks.push_back({task["key"].Integer(1), task["name"].Text(), task["goal"].Integer(1),
                               task["score"].Integer(0), rewards.ReadOf(task)});
    }
    constexpr std::size_t chests = 5;
    ExpectAtMost(chests, field["steps"]);
    for (const Field& step : field["steps"].List()) quest.steps.push_back(rewards.Read(step));
    return quest;
}

void LoadProgress(const Field& file, RewardReader& rewards, Content& content) {
    file.AllowOnly({"levels", "daily", "session", "adverts", "quests", "event", "news"});
    for (const Field& list : {file["adverts"]["placements"], file["quests"], file["news"]}) ExpectOwnKeys(list);
    LoadLevels(file["levels"], rewards, content);

    content.answers.daily = Json::array();
    for (const Field& field : file["daily"].List()) {
        content.daily.push_back(rewards.ReadOne(field));
        Json day = content.daily.back();
        day["day"] = content.daily.size();
        content.answers.daily.push_back(day);
    }

    Json steps = Json::array();
    for (const Field& field : file["session"].List()) {
        field.AllowOnly({"minutes", "reward"});
        const SessionStep step{field["minutes"].Integer(1) * 60, rewards.ReadOf(field)};
        steps.push_back({{"reward", step.rewards}, {"duration", step.seconds}});
        content.session.push_back(step);
    }
    content.answers.game["session_reward"] = {{{"id", 1}, {"key", 1}, {"name", 1}, {"rewards", steps}}};

    content.ticketsPerDay = file["adverts"]["tickets_per_day"].Integer(1);
    content.answers.game["advertisings"] = Json::array();
    for (const Field& field : file["adverts"]["placements"].List()) {
        const Advert advert{field["key"].Integer(1), field["tickets"].Integer(0), field["views"].Integer(1),
                            rewards.ReadOf(field, true)};
        if (advert.rewards.empty()) field.Fail("rewards nothing");
        content.answers.game["advertisings"].push_back({{"key", advert.key},
                                                        {"show_type", field["place"].Integer(0, 6)},
                                                        {"reward", advert.rewards},
                                                        {"max_views", advert.views},
                                                        {"cooldown_time", advert.tickets},
                                                        {"refresh_time", SecondsPerDay}});
        content.adverts.push_back(advert);
    }
    ExpectOwnPages(file["quests"]);
    for (const Field& field : file["quests"].List()) content.quests.push_back(ReadQuest(field, rewards));

    constexpr std::size_t wheelSlots = 10;
    const Field event = file["event"];
    ExpectAtMost(wheelSlots, event["wheel"]);
    content.event = {event["name"].Text(),           SecondsOfDay(event["first_day"]) / SecondsPerDay,
                     event["every_days"].Integer(1), event["lasts_days"].Integer(1),
                     event["price"].Integer(1),      rewards.ReadChances(event["wheel"])};
    // Each game shows the date of its own time zone. At ten by UTC it is the same from Hawaii to New Zealand.
    constexpr int ten = 10 * 3600;
    for (const Field& field : file["news"].List()) {
        field.AllowOnly({"key", "title", "text", "date", "forced", "reward"});
        content.news.push_back({field["key"].Integer(1), field["title"].Text(), field["text"].Text(),
                                SecondsOfDay(field["date"]) + ten, field.Flag("forced", false), rewards.ReadOf(field)});
    }
}

}  // namespace Corvane::Falvora::Server
