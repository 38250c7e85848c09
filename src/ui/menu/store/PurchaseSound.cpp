/*
 * Two events, the shop's purchase and the billing's success, lead to one Play, which needs an
 * AudioSource on the same object.
 */
#include "ui/menu/store/PurchaseSound.h"

#include "engine/sound/AudioSource.h"

namespace Corvane::Falvora::UI {

void PurchaseSound::Init(IShopAccessor& shop, IBilling& billing) {
    shop.OnShopPurchase.Subscribe(this, [this](const std::shared_ptr<ShopPurchaseData>&) { Play(); });
    billing.OnInappSuccess.Subscribe(this, [this](const std::string&) { Play(); });
}

void PurchaseSound::Play() {
    Get<AudioSource>()->Play();
}

}  // namespace Corvane::Falvora::UI
