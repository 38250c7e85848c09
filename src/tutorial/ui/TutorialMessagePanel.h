#pragma once

#include <string>
#include <vector>

#include "data/tables/TablesManager.h"
#include "engine/scene/Promise.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Tween.h"
#include "tutorial/ui/TutorialMaskData.h"
#include "ui/framework/UiPanelBehaviour.h"
#include "ui/framework/popups/UIPopupsManager.h"

namespace Corvane::Falvora::Tutorial {

/// Through this the tutorial talks, in the menu and in battle. It types a message out, and may point at a button of
/// another panel and lock all else. Steps reach it through TutorialUtils.
///
/// `formatArgs` name items for the message's {0}, {1} ...: "aircraft:21", "weapon:12".
class TutorialMessagePanel : public UiPanelBehaviour {
public:
    using Base = UiPanelBehaviour;
    using Arguments = std::vector<std::string>;

    static void Describe(Type<TutorialMessagePanel>& type);
    void Init(TablesManager& tablesManager, UIPopupsManager& popups);

    /// Without marker and locker.
    void ShowAnimatedMessage(const std::string& localizationKey, const Arguments& formatArgs = {});
    /// Marker and window follow the button. Without one the locker has no window.
    void ShowMessageWithLocker(const std::string& localizationKey, Rect* targetButton, const TutorialMaskData& maskData,
                               const Arguments& formatArgs = {});
    /// Resolved when it is typed out, in real time; never if another message comes first.
    Promise AnimateMessage(const std::string& localizationKey, const Arguments& formatArgs = {});
    /// Closes the window, too: a locker then catches every touch.
    void HideTutorialMarker();
    float GetAnimationDuration(const std::string& text) const;
    using Base::GetAnimationDuration;

    void Hide(bool animated) override;
    void OnFrame() override;

private:
    struct MaskInfo {
        bool Active = false;
        Ref<Rect> Target;
        TutorialMaskData Data;
    };

    void ShowPointer();
    void HidePointer();
    void SetWindowSprite(const std::string& name);
    void HoldListOf(Rect& button);
    void SetupMask();
    bool IsStuck();
    bool GivesWayToPopup() const;
    void HandleBackKey();
    std::string Format(std::string text, const Arguments& formatArgs) const;
    std::string ItemName(const std::string& argument) const;

    Ref<Text> _messageText;
    float _textAnimationDuration = 1;  // seconds for a hundred characters
    Ref<SceneObject> _lockerContainer;
    Ref<Rect> _markerContainer, _maskRect;
    std::vector<SpriteRef> _maskSprites;

    Tween _textTween;
    MaskInfo _mask;
    Ref<ScrollView> _heldList;
    bool _isLocking = false;
    float _stuckSeconds = 0;
    TablesManager* _tablesManager = nullptr;
    UIPopupsManager* _popups = nullptr;
};

}  // namespace Corvane::Falvora::Tutorial
