#pragma once

#include "data/DynamicServer.h"

namespace Corvane::Falvora::Services {

/// A chest or the event's wheel, of which the server draws a prize for the player. If its answer is lost, the next
/// profile tells what he has won.
class PrizeDraw : public Tracked {
public:
    explicit PrizeDraw(DynamicServer& server);

    /// The server has been asked for one of these.
    void Begin(const ChestRewardList& prizes);
    /// It has answered.
    void End() { _prizes.clear(); }
    Event<const std::shared_ptr<Reward>&> OnLostPrizeFound;

private:
    void OnServerError(VessikError code, const std::string&);
    void OnProfile(const std::shared_ptr<ProfileUpdatedData>& player);

    ChestRewardList _prizes;                     // empty unless one of them is awaited
    bool _isInDoubt = false;                     // the answer is lost
    std::shared_ptr<ProfileUpdatedData> _known;  // the last that has come
};

}  // namespace Corvane::Falvora::Services
