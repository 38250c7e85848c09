#include "server/players/Quests.h"

#include "server/players/Rewards.h"

namespace Corvane::Falvora::Server {
namespace {

constexpr int PointsPerStep = 20;
enum class QuestStatus { Available = 0, Completed = 1, Received = 2 };

/// Periods begin on Mondays.
std::int64_t PeriodOf(const Quest& quest, std::int64_t day) {
    return (day + 3) / quest.days;
}

QuestProgress& ProgressOf(Turn& turn, const Quest& quest) {
    QuestProgress& progress = turn.player.quests[quest.key];
    const std::int64_t period = PeriodOf(quest, turn.player.today);
    if (progress.period != period) progress = {period, {}, {}, {}};
    return progress;
}

QuestStatus StatusOf(const QuestTask& task, QuestProgress& progress) {
    if (progress.claimedTasks.contains(task.key)) return QuestStatus::Received;
    return progress.counters[task.key] >= task.goal ? QuestStatus::Completed : QuestStatus::Available;
}

int ScoreOf(const Quest& quest, const QuestProgress& progress) {
    int score = 0;
    for (const QuestTask& task : quest.tasks) {
        if (progress.claimedTasks.contains(task.key)) score += task.score;
    }
    return score;
}

QuestStatus StatusOf(const Quest& quest, int step, const QuestProgress& progress) {
    if (progress.claimedSteps.contains(step)) return QuestStatus::Received;
    return ScoreOf(quest, progress) >= PointsPerStep * (step + 1) ? QuestStatus::Completed : QuestStatus::Available;
}

/// The client asks for the quests by itself after this. It has shown the reward already, and takes what comes first for
/// it: the gifts of a level that its experience brings come later.
void Pay(Turn& turn, const std::vector<Json>& rewards) {
    turn.Tell("TaskReward", rewards);
    Grant(turn, rewards);
    turn.TellProfile();
}

}  // namespace

void AdvanceQuests(Turn& turn, std::string_view name, int count) {
    if (count <= 0) return;
    for (const Quest& quest : turn.content.quests) {
        QuestProgress& progress = ProgressOf(turn, quest);
        for (const QuestTask& task : quest.tasks) {
            if (task.name != name || StatusOf(task, progress) != QuestStatus::Available) continue;
            int& counter = progress.counters[task.key];
            counter = std::min(counter + count, task.goal);
            if (counter == task.goal) turn.Tell("TaskComplete", {{"name", task.name}, {"goal", task.goal}});
        }
    }
}

void Quests::Tell(Turn& turn) {
    Json quests = Json::array();
    for (const Quest& quest : turn.content.quests) {
        QuestProgress& progress = ProgressOf(turn, quest);
        Json steps = Json::array();
        for (std::size_t step = 0; step < quest.steps.size(); ++step) {
            steps.push_back({{"status", StatusOf(quest, int(step), progress)}, {"reward", quest.steps[step]}});
        }
        Json tasks = Json::array();
        for (const QuestTask& task : quest.tasks) {
            tasks.push_back({{"key", task.key},
                             {"name", task.name},
                             {"goal", task.goal},
                             {"rewards", task.rewards},
                             {"counter", std::min(progress.counters[task.key], task.goal)},
                             {"score", task.score},
                             {"status", StatusOf(task, progress)}});
        }
        const std::int64_t nextPeriod = ((progress.period + 1) * quest.days - 3) * SecondsPerDay;
        quests.push_back({{"key", quest.key},
                          {"name", quest.name},
                          {"score", ScoreOf(quest, progress)},
                          {"seconds_to_reset", nextPeriod - turn.now},
                          {"rewards", steps},
                          {"tasks", tasks}});
    }
    turn.Tell("Quests", {{"quests", quests}});
}

void Quests::ClaimTask(Turn& turn, int key) {
    for (const Quest& quest : turn.content.quests) {
        for (const QuestTask& task : quest.tasks) {
            if (task.key != key) continue;
            QuestProgress& progress = ProgressOf(turn, quest);
            if (StatusOf(task, progress) != QuestStatus::Completed) break;
            progress.claimedTasks.insert(key);
            return Pay(turn, task.rewards);
        }
    }
    throw Refusal(VessikError::QuestRewardError, "This task has no reward for you");
}

void Quests::ClaimStep(Turn& turn, int key, int step) {
    for (const Quest& quest : turn.content.quests) {
        if (quest.key != key || step < 0 || step >= int(quest.steps.size())) continue;
        QuestProgress& progress = ProgressOf(turn, quest);
        if (StatusOf(quest, step, progress) != QuestStatus::Completed) break;
        progress.claimedSteps.insert(step);
        return Pay(turn, quest.steps[std::size_t(step)]);
    }
    throw Refusal(VessikError::QuestRewardError, "This quest has no reward for you");
}

}  // namespace Corvane::Falvora::Server
