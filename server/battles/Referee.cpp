#include "server/battles/Referee.h"

namespace Corvane::Falvora::Server {

using enum BattleEvent;

namespace {

enum class Reporter {
    Nobody,    ///< the server finds it out itself
    Himself,   ///< whom it concerns
    Opponent,  ///< the source tells what the target has achieved against him
    Witness,   ///< whoever has lost an aircraft tells of the streaks that this has brought
    Master     ///< who steers what belongs to nobody
};

bool IsAmong(BattleEvent event, BattleEvent first, BattleEvent last) {
    return event >= first && event <= last;
}

Reporter ReporterOf(BattleEvent event) {
    if (IsAmong(event, KillStreak2, AssistStreak5)) return Reporter::Witness;
    if (IsAmong(event, CannonStreak1, MissileStreak5)) return Reporter::Himself;
    if (IsAmong(event, MothershipCannonKill, AirDefenceKill)) return Reporter::Master;
    if (IsAmong(event, CannonKill, BombKill) || IsAmong(event, CannonShooterKill, FastKiller))
        return Reporter::Opponent;
    switch (event) {
        case ScoreKill:
        case Kill:
        case Assist:
        case MissileAvoided:
            return Reporter::Opponent;
        case Death:
        case SelfKill:
        case Checkpoint:
        case FirstBlood:
        case Survivor:
        case TrapSuccess:
        case UfoShotDown:
            return Reporter::Himself;
        default:
            return Reporter::Nobody;
    }
}

/// It tells how a death came about, after the death itself.
bool IsDetailOfDeath(BattleEvent event) {
    const Reporter reporter = ReporterOf(event);
    return event == SelfKill || reporter == Reporter::Witness ||
           (reporter == Reporter::Opponent && event != MissileAvoided);
}

/// A streak is told instead of the single kill or assist.
BattleEvent NameOfDetail(BattleEvent event) {
    if (IsAmong(event, KillStreak2, KillStreak6)) return Kill;
    return IsAmong(event, AssistStreak2, AssistStreak5) ? Assist : event;
}

/// For one participant; well above what the best can do.
Allowance AllowanceOf(BattleEvent event, double ufoInterval) {
    constexpr double Never = 0, ShortestLife = 5, GunsOfASide = 32;
    switch (event) {
        case FirstBlood:
        case Survivor:
        case MothershipKill:
            return {1, Never};
        case MothershipCannonKill:
        case AirDefenceKill:
            return {GunsOfASide, Never};
        case UfoShotDown:
            return {1, 1 / ufoInterval};
        case Checkpoint:
        case MissileAvoided:
        case TrapSuccess:
            return {5, 0.3};
        default:  // deaths, and streaks, of which a life has one
            return {3, 1 / ShortestLife};
    }
}

}  // namespace

Referee::Referee(const Mode& mode, const Content& content) : _mode(mode) {
    constexpr int NewYear = 2, Deathmatch = 1, TeamDeathmatch = 2;
    if (content.serverEntry["event"] == NewYear && (mode.type == Deathmatch || mode.type == TeamDeathmatch))
        _ufoInterval = content.answers.project["ufo_respawn_interval"];
}

bool Referee::Counts(BattleEvent event) const {
    if (event == UfoShotDown) return _ufoInterval > 0;
    if (event == Checkpoint) return _mode.scores.contains(event);
    if (ReporterOf(event) == Reporter::Master) return _mode.scores.contains(MothershipKill);
    return ReporterOf(event) != Reporter::Nobody;
}

bool Referee::Believes(const Report& report, double seconds) {
    if (!Counts(report.event) || !MayReport(report) || !IsWithinReach(report, seconds)) return false;
    if (report.event == Death) ++_deaths[report.reporter];
    return true;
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
    const BattleEvent event = report.event;
    if (!IsDetailOfDeath(event))
        return _allowances.try_emplace({report.target, event}, AllowanceOf(event, _ufoInterval))
            .first->second.Take(seconds);

    const bool isHelp = event == Assist || IsAmong(event, AssistStreak2, AssistStreak5);
    int& told = _detailsOfDeaths[{report.reporter, NameOfDetail(event), isHelp ? report.target : 0}];
    if (told >= _deaths[report.reporter]) return false;
    ++told;
    return true;
}

}  // namespace Corvane::Falvora::Server
