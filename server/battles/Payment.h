#pragma once

#include <cstdint>
#include <vector>

#include "server/Turn.h"
#include "server/battles/Battle.h"

namespace Corvane::Falvora::Server {

/// What a finished battle pays a participant, by what he has done in it. `now` is in Unix seconds.
std::vector<Json> RewardsFor(const Battle& battle, const Participant& participant, const Content& content,
                             std::int64_t now);

/// Writes a finished battle into its player's life: the rewards, his rating, his statistics and his quests.
void Settle(Turn& turn, const Battle& battle, const Participant& participant, const std::vector<Json>& rewards,
            int secondsPlayed);

}  // namespace Corvane::Falvora::Server
