#pragma once

#include <string>

#include "engine/scene/Event.h"

namespace Kite {

/// Videos that a player may watch for a reward. A unit is the id of one such offer.
class IAdverts {
public:
    virtual ~IAdverts() = default;
    virtual void SetKey(const std::string& key) = 0;
    virtual void Initialize() = 0;
    virtual bool IsInitialized() const = 0;
    virtual void SetHasUserConsent(bool hasConsent) = 0;
    virtual void SetIsAgeRestricted(bool isRestricted) = 0;

    virtual void LoadRewarded(const std::string& unit) = 0;
    virtual bool IsRewardedReady(const std::string& unit) const = 0;
    virtual void ShowRewarded(const std::string& unit) = 0;

    // Raised in later frames. The last two come in either order.
    Event<> OnInitialized;
    Event<const std::string&> OnLoaded;
    Event<const std::string&, int> OnLoadFailed;  // with an error code
    Event<const std::string&> OnDisplayed;
    Event<const std::string&, int> OnDisplayFailed;
    Event<const std::string&> OnReward;
    Event<const std::string&> OnHidden;
};

}  // namespace Kite
