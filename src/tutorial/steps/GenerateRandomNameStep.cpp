#include "tutorial/steps/GenerateRandomNameStep.h"

#include "engine/base/Random.h"
#include "engine/scene/World.h"
#include "tutorial/TutorialData.h"
#include "ui/menu/progress/profile/ProfilePanel.h"

namespace Corvane::Falvora::Tutorial {

Promise GenerateRandomNameStep::ExecuteStep() {
    auto nameData = World::Current().FindAssets()->Load<TutorialNameData>(RESOURCES_PATH);
    if (!nameData || nameData->GetTutorialNames().empty())
        return Promise::Rejected({"Exception", "Names count is zero!", ""});

    const std::vector<std::string>& names = nameData->GetTutorialNames();
    _profilePanel = _uiStateManager->GetPanel<ProfilePanel>(UiPanel::Profile);
    _profilePanel->SetNameInputTextOnEditStart(names[Random::Shared().Range(0, int(names.size()))]);
    _profilePanel->SetShouldShowConfirmationOnNameChange(false);
    return Promise::Resolved();
}

void GenerateRandomNameStep::Dispose() {
    if (!_profilePanel) return;
    _profilePanel->SetNameInputTextOnEditStart({});
    _profilePanel->SetShouldShowConfirmationOnNameChange(true);
    _profilePanel = nullptr;
}

}  // namespace Corvane::Falvora::Tutorial
