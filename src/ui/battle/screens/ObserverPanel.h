#pragma once

#include "core/ITutorialTriggers.h"
#include "data/rooms/RoomManager.h"
#include "ui/framework/UiPanelBehaviour.h"

namespace Corvane::Falvora::UI {

/// The player looks over the map until the battle starts.
class ObserverPanel : public UiPanelBehaviour {
public:
    using Base = UiPanelBehaviour;
    static void Describe(Type<ObserverPanel>& type) { type.Fields<&ObserverPanel::_waitingGroup>(); }
    void Init(RoomManager& roomManager, ITutorialTriggers& tutorialService);

    /// The start of the battle leaves this screen in place: the tutorial brings the player's aircraft by itself.
    void SkipNextRespawnMenu() { _skipNextRespawnMenu = true; }

    void OnStart() override;

private:
    void OnBattleStart();

    Ref<SceneObject> _waitingGroup;
    RoomManager* _roomManager = nullptr;
    ITutorialTriggers* _tutorialService = nullptr;
    bool _skipNextRespawnMenu = false;
};

}  // namespace Corvane::Falvora::UI
