#pragma once

#include "ui/hangar/upgrades/UpgradePointsElement.h"

namespace Corvane::Falvora::UI {

/// The bank's page with packs of upgrade points: a row for each size, a column for each group of items.
class BankUpgradePointsTab : public Component {
public:
    static void Describe(Type<BankUpgradePointsTab>& type);
    void Init(IStaticDataAccessor& server, TablesManager& tablesManager);

    void UpdatePanel();

    void OnStart() override { UpdatePanel(); }

private:
    Ref<SceneObject> _offerContainer;
    Ref<UpgradePointsElement> _offerElementTemplate;
    std::vector<int> _upgradePointsSets;  // the sizes, by grade
    IStaticDataAccessor* _staticServer = nullptr;
    TablesManager* _tablesManager = nullptr;
};

}  // namespace Corvane::Falvora::UI
