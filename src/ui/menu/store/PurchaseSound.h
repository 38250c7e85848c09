#pragma once

#include "data/shop/IBilling.h"
#include "services/shop/ItemShopManager.h"

namespace Corvane::Falvora::UI {

/// Plays the sound on its object when the server has confirmed a purchase, whatever was paid with.
class PurchaseSound : public Component {
public:
    void Init(IShopAccessor& shop, IBilling& billing);

private:
    void Play();
};

}  // namespace Corvane::Falvora::UI
