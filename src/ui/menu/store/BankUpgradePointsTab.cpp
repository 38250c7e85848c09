#include "ui/menu/store/BankUpgradePointsTab.h"

#include <algorithm>

#include "core/scene/SceneObjectUtils.h"

namespace Corvane::Falvora::UI {

static constexpr int GroupCount = 3;  // aircraft, guns and missiles, from 1

void BankUpgradePointsTab::Describe(Type<BankUpgradePointsTab>& type) {
    using Self = BankUpgradePointsTab;
    type.Fields<&Self::_offerContainer, &Self::_offerElementTemplate, &Self::_upgradePointsSets>();
}

void BankUpgradePointsTab::Init(IStaticDataAccessor& server, TablesManager& tablesManager) {
    _staticServer = &server;
    _tablesManager = &tablesManager;
}

void BankUpgradePointsTab::UpdatePanel() {
    int grades = int(_upgradePointsSets.size());
    auto cards =
        SceneObjectUtils::SetElementList(grades * GroupCount, _offerContainer.Get(), _offerElementTemplate.Get());
    const auto& offers = _staticServer->UpgradePointsOffers();
    for (int group = 1; group <= GroupCount; ++group) {
        auto points = _tablesManager->UpgradePointsTable().GetPointsByGroup(group);
        auto offer = points ? std::ranges::find(offers, points->Key, &ShopOffer::ItemKey) : offers.end();
        for (int grade = 0; grade < grades; ++grade) {
            UpgradePointsElement& card = *cards[std::size_t(grade * GroupCount + group - 1)];
            card.Object().SetActive(offer != offers.end());
            if (offer != offers.end())
                card.SetUpUpgrade(*offer, points->Name, _upgradePointsSets[std::size_t(grade)], grade);
        }
    }
}

}  // namespace Corvane::Falvora::UI
