#include "server/battles/Referee.h"

#include "data/StaticGameConfig.h"

namespace Corvane::Falvora::Server {

using enum BattleEvent;

namespace {

enum class Reporter {
    Nobody,    // the server finds it out itself
    Himself,   // whom it concerns
    Opponent,  // the source tells what the target has achieved against him
    Witness,   // whoever has lost an aircraft tells of the streaks that this has brought
    Master     // who steers what belongs to nobody
};

/// Each event stands here, so that the compiler names a new one.
Reporter ReporterOf(BattleEvent event) {
    switch (event) {
        case ScoreKill:
        case Kill:
        case Assist:
        case MissileAvoided:
        case TrapSuccess:
        case CannonKill:
        case RocketKill:
        case MissileKill:
        case BombKill:
        case CannonShooterKill:
        case KillStreakKill:
        case LowHitpointsKill:
        case NecroKill:
        case Revenge:
        case FastKiller:
            return Reporter::Opponent;
        case KillStreak2:
        case KillStreak3:
        case KillStreak4:
        case KillStreak5:
        case KillStreak6:
        case AssistStreak2:
        case AssistStreak3:
        case AssistStreak4:
        case AssistStreak5:
            return Reporter::Witness;
        case Death:
        case SelfKill:
        case Checkpoint:
        case FirstBlood:
        case Survivor:
        case UfoShotDown:
        case CannonStreak1:
        case CannonStreak2:
        case CannonStreak3:
        case CannonStreak4:
        case CannonStreak5:
        case MissileStreak1:
        case MissileStreak2:
        case MissileStreak3:
        case MissileStreak4:
        case MissileStreak5:
            return Reporter::Himself;
        case MothershipCannonKill:
        case MothershipKill:
        case AirDefenceKill:
            return Reporter::Master;
        case ScoreMothershipKill:
        case MothershipDeath:
        case StandartTeamDeathMatchWin:
        case StandartTeamDeathMatchLose:
        case DeathMatchWin:
        case DeathMatchLose:
            return Reporter::Nobody;
    }
    return Reporter::Nobody;  // whoever sends such a number has made it up
}

/// It tells how a death came about, after the death itself.
bool IsDetailOfDeath(BattleEvent event) {
    const Reporter reporter = ReporterOf(event);
    const bool isOfMissile = event == MissileAvoided || event == TrapSuccess;
    return event == SelfKill || reporter == Reporter::Witness || (reporter == Reporter::Opponent && !isOfMissile);
}

/// Streaks of all lengths count as one thing: those that others tell take the place of the kill or assist.
BattleEvent NameOf(BattleEvent event) {
    if (IsKillStreak(event)) return Kill;
    if (IsAssistStreak(event)) return Assist;
    return event >= CannonStreak1 && event <= MissileStreak5 ? CannonStreak1 : event;
}

}  // namespace

Referee::Referee(const Mode& mode, const Content& content) : _mode(mode) {
    const bool hasUfos = mode.type == VessikRoomType::DeathMatch || mode.type == VessikRoomType::TeamDeathMatch;
    if (content.serverEntry["event"] == Holidays::NewYear && hasUfos)
        _ufoInterval = content.answers.project["ufo_respawn_interval"];
}

bool Referee::Counts(BattleEvent event) const {
    if (event == UfoShotDown) return _ufoInterval > 0;
    if (event == Checkpoint) return _mode.scores.contains(event);
    if (ReporterOf(event) == Reporter::Master) return _mode.scores.contains(MothershipKill);
    return ReporterOf(event) != Reporter::Nobody;
}

bool Referee::Believes(const Report& report, double seconds) {
    const bool isTrue =
        Counts(report.event) && MayReport(report) && !IsToldAgain(report, seconds) && IsWithinReach(report, seconds);
    if (report.event == Death) {
        _deaths[report.reporter] += isTrue;
        _isLastDeathTrue[report.reporter] = isTrue;
        if (isTrue) _lastDeaths[report.source] = {report.reporter, seconds};
    }
    return isTrue;
}

/// Whoever takes over from a master hears of the hit that has ended a pilot, but perhaps not of his end.
bool Referee::IsToldAgain(const Report& report, double seconds) const {
    const auto last = report.event == Death ? _lastDeaths.find(report.source) : _lastDeaths.end();
    if (last == _lastDeaths.end()) return false;
    const auto [reporter, told] = last->second;
    return reporter != report.reporter && seconds - told < RespawnPause;
}

bool Referee::MayReport(const Report& report) const {
    switch (ReporterOf(report.event)) {
        case Reporter::Himself:
            return report.speaksForSource && report.source == report.target;
        case Reporter::Opponent:
            return report.speaksForSource && report.areRivals;
        case Reporter::Witness:  // his own death is no streak of his; as master he has lost others' aircraft, too
            return report.source == report.target && (report.isFromMaster || report.target != report.reporter);
        case Reporter::Master:
            return report.isFromMaster;
        default:
            return false;
    }
}

bool Referee::IsWithinReach(const Report& report, double seconds) {
    const BattleEvent event = NameOf(report.event);
    int& count = _counts[{report.target, event}];
    if (IsDetailOfDeath(event)) {
        int& told = _detailsOfDeaths[{report.reporter, event, event == Assist ? report.target : 0}];
        if (!_isLastDeathTrue[report.reporter] || told >= _deaths[report.reporter]) return false;
        ++told;
    } else if (count + 1 > MostOf(event, report.target, seconds - _begin)) {
        return false;
    }
    ++count;
    return true;
}

/// What the best can have brought about since the battle began. How fast reports follow each other says nothing: a bad
/// line delivers many at once.
double Referee::MostOf(BattleEvent event, int participant, double seconds) {
    constexpr double AtOnce = 3, GunsOfASide = 32;
    constexpr double FromGateToGate = 2.5;  // with the fastest aircraft, at full speed all the way
    switch (event) {
        case FirstBlood:
        case Survivor:
        case MothershipKill:
            return 1;
        case MothershipCannonKill:
        case AirDefenceKill:
            return GunsOfASide;
        case UfoShotDown:
            return 1 + seconds / _ufoInterval;
        case Checkpoint:
            return AtOnce + seconds / FromGateToGate;
        case MissileAvoided:
            return 20 + seconds / 2;
        case TrapSuccess:
            return 10 + seconds / 6;
        case CannonStreak1: {
            // He knows of a kill before the victim's game has told it. Of UFOs and motherships none tells.
            constexpr double Untold = 8;
            return Untold + _counts[{participant, ScoreKill}];
        }
        default:  // a death
            return AtOnce + seconds / RespawnPause;
    }
}

}  // namespace Corvane::Falvora::Server
