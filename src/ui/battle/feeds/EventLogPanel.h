/*
 * Declares the panel that turns room and battle events into lines of a log. Joins and departures
 * share one path through Announce and differ only in the term they hand over, while a kill arrives
 * with the victim as a unit and the killer as a bare id.
 */
#pragma once

#include "battle/BattleUnitsHolder.h"
#include "battle/BattleViewSettings.h"
#include "battle/events/BattleEventsCenter.h"
#include "data/rooms/RoomManager.h"
#include "ui/framework/UiPanelBehaviour.h"

namespace Corvane::Falvora::UI {

class EventLogLine;
class KillLogLine;

/// Tells who was shot down, who has come and who has gone; the newest at the top.
class EventLogPanel : public UiPanelBehaviour {
public:
    using Base = UiPanelBehaviour;
    static void Describe(Type<EventLogPanel>& type);
    void Init(RoomManager& roomManager, BattleEventsCenter& battleEvents, BattleViewSettings& battleViewSettings,
              BattleUnitsHolder& unitsHolder);

    void CreateMessage(const std::string& killerName, const std::string& victimName, KillType type, bool killerIsAlly,
                       bool victimIsAlly);
    void CreateMessage(const std::string& text);

    void OnCreate() override;

private:
    void OnKill(Unit& victim, int killerId, const std::vector<int>& assistIds, KillType type);
    // The reference is dereferenced at once, so the event has to bring a real profile.
    void OnPlayerJoin(const RoomManager::ProfileRef& player) { Announce("UIPlayerJoin", *player); }
    void OnPlayerLeft(const RoomManager::ProfileRef& player) { Announce("UIPlayerLeft", *player); }
    void Announce(const char* term, const BattleProfile& player);
    // The type of the reference decides the type that comes back, so a caller can set up a kill
    // line or a plain line without a cast.
    template <class Line>
    Line& AddLine(const Line& reference);

    Ref<SceneObject> content;
    Ref<EventLogLine> eventLogLineReference;
    Ref<KillLogLine> _killLogLineReference;

    RoomManager* _roomManager = nullptr;
    BattleViewSettings* _viewSettings = nullptr;
    bool _hasPlayerFlown = false;  // before that, nobody is his ally
};

}  // namespace Corvane::Falvora::UI
