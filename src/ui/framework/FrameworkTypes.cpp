#include "ui/framework/FrameworkTypes.h"

#include "core/ITutorialTriggers.h"
#include "engine/scene/Template.h"
#include "services/quests/QuestService.h"
#include "ui/framework/StartUiStateManager.h"
#include "ui/framework/UiPanelBehaviour.h"
#include "ui/framework/loading/SceneLoaderProgress.h"
#include "ui/framework/loading/SceneLoaderSplashScreen.h"
#include "ui/framework/loading/ScreenFade.h"
#include "ui/framework/popups/BadgePopupPanel.h"
#include "ui/framework/popups/UIPopup.h"
#include "ui/framework/popups/UIPopupHint.h"
#include "ui/framework/popups/UIPopupQuestNotification.h"
#include "ui/framework/popups/UIPopupRateUs.h"
#include "ui/framework/popups/UIPopupReward.h"
#include "ui/framework/popups/UIPopupRewardItem.h"
#include "ui/framework/popups/UIPopupRewardsHint.h"
#include "ui/framework/widgets/BaseRewardItem.h"
#include "ui/framework/widgets/DeafAtFirst.h"
#include "ui/framework/widgets/InputFieldWithSelectedEvent.h"
#include "ui/framework/widgets/SwitchToggle.h"
#include "ui/framework/widgets/TogglesController.h"
#include "ui/framework/widgets/UIAnimationComponent.h"
#include "ui/framework/widgets/UIButtonShortcut.h"
#include "ui/framework/widgets/UIButtonSound.h"
#include "ui/framework/widgets/UITabs.h"
#include "ui/framework/widgets/UITips.h"

namespace Corvane::Falvora {

void AddFrameworkTypes() {
    KnownTypes::Add<StartUiStateManager>();
    KnownTypes::Add<UiPanelBehaviour>();
    KnownTypes::Add<SceneLoaderProgress>();
    KnownTypes::Add<SceneLoaderSplashScreen>();
    KnownTypes::Add<ScreenFade>();
    KnownTypes::Add<BadgePopupPanel>();
    KnownTypes::Add<UIPopup, UIPopupInfo>();
    KnownTypes::Add<UIPopupHint>();
    KnownTypes::Add<UIPopupQuestNotification>();
    KnownTypes::Add<UIPopupRateUs>();
    KnownTypes::Add<UIPopupReward>();
    KnownTypes::Add<UIPopupRewardItem>();
    KnownTypes::Add<UIPopupRewardsHint>();
    KnownTypes::Add<BaseRewardItem>();
    KnownTypes::Add<DeafAtFirst>();
    KnownTypes::Add<InputFieldWithSelectedEvent>();
    KnownTypes::Add<SwitchToggle>();
    KnownTypes::Add<ToggleItem, TogglesController>();
    KnownTypes::Add<UIAnimationComponent>();
    KnownTypes::Add<UIButtonShortcut>();
    KnownTypes::Add<UIButtonSound, UIButtonSelection>();
    KnownTypes::Add<UITabs>();
    KnownTypes::Add<UITips>();
}

}  // namespace Corvane::Falvora
