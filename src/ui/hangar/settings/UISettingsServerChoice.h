#pragma once

#include "ui/framework/popups/UIPopupsManager.h"
#include "ui/hangar/settings/UiServerOption.h"

namespace Corvane::Falvora::UI {

/// The tab of the regional servers. Choosing another one starts the game anew, once the player has agreed.
class UISettingsServerChoice : public Component {
public:
    static void Describe(Type<UISettingsServerChoice>& type);
    void Init(Gateways& gateways, UIPopupsManager& popups);

    void HandleServerClick(const UiServerOption& option);

    void OnStart() override;
    void OnFrame() override;

private:
    void ChangeGateway();
    void RejectGateway();

    Ref<UiServerOption> _optionReference;
    Ref<SceneObject> _container;
    std::vector<Ref<UiServerOption>> _options;
    Gateway _pickedGateway;
    Gateways* _gateways = nullptr;
    UIPopupsManager* _popups = nullptr;
    std::weak_ptr<const PopupData> _question;
    bool _wasAsking = false;
};

}  // namespace Corvane::Falvora::UI
