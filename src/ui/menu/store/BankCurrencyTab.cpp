/*
 * Lists the packs of one currency as cards and runs the page's countdown. The derived class picks
 * the pack type and currency through the constructor. Enabling the page starts only the countdown;
 * the cards come from Load, which needs the pointers given in Init.
 */
#include "ui/menu/store/BankCurrencyTab.h"

#include <algorithm>

#include "core/ServerUtcTime.h"
#include "core/scene/SceneObjectUtils.h"
#include "engine/ui/Text.h"

namespace Corvane::Falvora::UI {

static constexpr TimeSpan OneDay = TimeSpan::FromDays(1);
static constexpr int SecondsPerMinute = 60;

void BankCurrencyTab::Describe(Type<BankCurrencyTab>& type) {
    using Self = BankCurrencyTab;
    type.Fields<&Self::_offerContainer, &Self::_offerElementTemplate, &Self::_timer>();
}

void BankCurrencyTab::Init(IStaticDataAccessor& staticData, IBilling& billing) {
    _staticData = &staticData;
    _billing = &billing;
}

void BankCurrencyTab::Load() {
    auto packs = _staticData->InAppOffers();
    std::erase_if(packs, [this](auto& pack) { return pack->Type != _type; });
    // Smallest pack first; packs of equal value keep the order of the static data.
    std::ranges::stable_sort(packs, {}, &InAppOffer::Value);
    auto cards =
        SceneObjectUtils::SetElementList(int(packs.size()), _offerContainer.Get(), _offerElementTemplate.Get());
    for (std::size_t i = 0; i < packs.size(); ++i) cards[i]->SetUp(packs[i], _currency);
}

void BankCurrencyTab::OnEnable() {
    DateTime onDevice = ServerUtcTime::Now() + ServerUtcTime::ClientTimeDeviation();
    _countdown.Start(onDevice.Date() + OneDay);
}

void BankCurrencyTab::OnFrame() {
    // Cards read their price when they are set up, so they are set up again once the store has
    // opened.
    if (_store.HasJustOpened(*_billing)) Load();
    if (DateTime now = ServerUtcTime::Now(); _countdown.End() < now) _countdown.Start(now + OneDay);
    _countdown.Show(*_timer, SecondsPerMinute);
}

}  // namespace Corvane::Falvora::UI
