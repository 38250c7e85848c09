#pragma once

#include "data/DynamicServer.h"

namespace Corvane::Falvora::Services {

/// A chest or the event's wheel, of which the server draws a prize for the player. If its answer is lost, the next
/// profile tells what he has won.
class PrizeDraw {
public:
    /// What he pays with: how many chests of the kind he has, or how many points.
    using Purse = std::function<int(const ProfileUpdatedData& player)>;

    PrizeDraw(const DynamicServer& server, ChestRewardList prizes, Purse purse)
        : _server(server), _prizes(std::move(prizes)), _purse(std::move(purse)) {}

    /// The prize of which he hasn't heard; none as long as there may be none.
    std::shared_ptr<Reward> FindLost(Outcome outcome);

private:
    const DynamicServer& _server;
    ChestRewardList _prizes;
    Purse _purse;
    std::shared_ptr<ProfileUpdatedData> _before;  // the loss
};

}  // namespace Corvane::Falvora::Services
