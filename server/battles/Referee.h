#pragma once

#include <map>
#include <tuple>
#include <utility>

#include "server/content/Content.h"

namespace Corvane::Falvora::Server {

/// Battles are fought on the clients, which report what happens. The referee believes only the events that the mode
/// has, from the client whose affair they are, and no more of them than play can bring about.
class Referee {
public:
    struct Report {
        BattleEvent event;
        int source, target;  // participants
        int reporter;        // the player whose client tells it
        bool areRivals;
        bool speaksForSource;
        bool isFromMaster;
    };

    Referee(const Mode& mode, const Content& content);

    /// Clients may report it in this battle.
    bool Counts(BattleEvent event) const;
    /// The battle runs from now on.
    void Begin(double seconds) { _begin = seconds; }
    /// Remembers it if so. `seconds` is the time of the report.
    bool Believes(const Report& report, double seconds);

private:
    bool MayReport(const Report& report) const;
    bool IsToldAgain(const Report& report, double seconds) const;
    bool IsWithinReach(const Report& report, double seconds);
    double MostOf(BattleEvent event, int participant, double seconds);

    const Mode& _mode;
    double _begin = 0;
    double _ufoInterval = 0;                            // seconds; 0 where none flies
    std::map<int, int> _deaths;                         // by reporter
    std::map<int, bool> _isLastDeathTrue;               // by reporter: a relieved master tells of deaths that were none
    std::map<int, std::pair<int, double>> _lastDeaths;  // by participant: who has told it, and when
    std::map<std::tuple<int, BattleEvent, int>, int> _detailsOfDeaths;  // by reporter, event and who has helped
    std::map<std::pair<int, BattleEvent>, int> _counts;                 // by participant and event
};

}  // namespace Corvane::Falvora::Server
