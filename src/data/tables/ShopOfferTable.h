#pragma once

#include "core/Initializable.h"
#include "data/IStaticDataAccessor.h"
#include "data/rewards/Reward.h"

namespace Corvane::Falvora::Services {

/// What the buyer of an item offer gets: the item with its equipment, by the offer's `ItemKey`.
class ShopOfferTable : public Initializable {
public:
    explicit ShopOfferTable(IStaticDataAccessor& staticServer) : _staticServer(staticServer) {}
    void Initialize() override;

    Dictionary<int, std::shared_ptr<const OfferItem>> OfferDataPerKey;

private:
    IStaticDataAccessor& _staticServer;
};

}  // namespace Corvane::Falvora::Services
