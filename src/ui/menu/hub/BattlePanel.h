#pragma once

#include "data/rooms/RoomManager.h"
#include "presentation/hangar/HangarController.h"
#include "ui/framework/UiPanelBehaviour.h"

namespace Corvane::Falvora::UI {

/// The search for a battle as a panel of its own: the aircraft gets ready, and leaving the panel ends the search.
class BattlePanel : public UiPanelBehaviour {
public:
    using Base = UiPanelBehaviour;
    static void Describe(Type<BattlePanel>& type);
    void Init(HangarController& hangar, RoomManager& battleStarter);

    void Show(bool animated) override;
    void Hide(bool animated) override;
    void OnFrame() override;

private:
    Ref<Text> _averageTimeText;
    HangarController* _hangar = nullptr;
    RoomManager* _battleStarter = nullptr;
    float _startSearchTime = 0;
    int _shownSeconds = -1;  // -1: no text
};

}  // namespace Corvane::Falvora::UI
