#pragma once

#include "data/rooms/RoomManager.h"

namespace Corvane::Falvora::UI {

/// Stands in the place of the hub's battle button during a search: how long it has taken, and how long it usually does.
class BattleSearchWidget : public Component {
public:
    static void Describe(Type<BattleSearchWidget>& type);
    void Init(RoomManager& battleStarter) { _battleStarter = &battleStarter; }

    void StopSearching() { _battleStarter->CancelSearch(); }

    void OnEnable() override { ShowTimes(); }
    void OnFrame() override;

private:
    /// Whole seconds; -1 until the server has answered.
    int Waited() const;
    void ShowTimes();

    Ref<Text> _averageTimeText, _timeText;
    RoomManager* _battleStarter = nullptr;
    int _shownSeconds = -1;
};

}  // namespace Corvane::Falvora::UI
