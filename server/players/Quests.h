#pragma once

#include "server/Turn.h"

namespace Corvane::Falvora::Server {

/// Counts towards every open task of this name, and tells of those that are now done.
void AdvanceQuests(Turn& turn, std::string_view task, int count = 1);

namespace Quests {
void Tell(Turn& turn);
void ClaimTask(Turn& turn, int task);
void ClaimStep(Turn& turn, int quest, int index);
}  // namespace Quests

}  // namespace Corvane::Falvora::Server
