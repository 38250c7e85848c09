#pragma once

#include "server/Turn.h"

namespace Corvane::Falvora::Server {

/// Rewarded adverts: rationed by tickets and by views of each placement.
namespace Adverts {
void Tell(Turn& turn);
void Start(Turn& turn, int advert);
void Finish(Turn& turn, int advert, int rewardType, int rewardValue);
}  // namespace Adverts

/// The news board.
namespace News {
void TellStatus(Turn& turn);
void TellForced(Turn& turn);
void TellPage(Turn& turn, int perPage, int page);
void Read(Turn& turn, int entry);
void MarkAsRead(Turn& turn, int entry);
void TakeReward(Turn& turn, int entry);
void Remove(Turn& turn, const std::vector<int>& entries);
}  // namespace News

}  // namespace Corvane::Falvora::Server
