#include "ui/battle/feeds/EventLogPanel.h"

#include "engine/base/Text.h"
#include "engine/keeping/Localization.h"
#include "engine/scene/World.h"
#include "engine/ui/TextMarkup.h"
#include "ui/battle/feeds/KillLogLine.h"

namespace Corvane::Falvora::UI {

void EventLogPanel::Describe(Type<EventLogPanel>& type) {
    using Self = EventLogPanel;
    type.Fields<&Self::content, &Self::eventLogLineReference, &Self::_killLogLineReference>();
}

void EventLogPanel::Init(RoomManager& roomManager, BattleEventsCenter& battleEvents,
                         BattleViewSettings& battleViewSettings, BattleUnitsHolder& unitsHolder) {
    _roomManager = &roomManager;
    _viewSettings = &battleViewSettings;
    _hasPlayerFlown = unitsHolder.Player() != nullptr;
    unitsHolder.OnPlayerUpdated.Subscribe(this, [this](Unit*, Unit&) { _hasPlayerFlown = true; });
    roomManager.OnPlayerJoin.Subscribe(this, &EventLogPanel::OnPlayerJoin);
    roomManager.OnPlayerLeft.Subscribe(this, &EventLogPanel::OnPlayerLeft);
    battleEvents.OnKill.Subscribe(this, &EventLogPanel::OnKill);
}

void EventLogPanel::OnCreate() {
    Base::OnCreate();
    eventLogLineReference->Object().SetActive(false);
    _killLogLineReference->Object().SetActive(false);
}

void EventLogPanel::OnKill(Unit& victim, int killerId, const std::vector<int>&, KillType type) {
    if (!Object().IsActive()) return;  // as in the lessons; when it is shown again, that is no news any more
    const auto fallen = _roomManager->TryGetPlayer(victim.UserId()), killer = _roomManager->TryGetPlayer(killerId);
    if (type == KillType::None || !fallen) return;
    auto isAlly = [&](const RoomManager::ProfileRef& player) {
        return player && _hasPlayerFlown && _roomManager->IsAlly(player->Id());
    };
    CreateMessage(killer && type != KillType::SelfKill ? killer->Name() : "", fallen->Name(), type, isAlly(killer),
                  isAlly(fallen));
}

void EventLogPanel::Announce(const char* term, const BattleProfile& player) {
    if (player.Id() < 0) return;  // motherships and guns on the ground are part of the map
    CreateMessage(FormatText(Translate(term), "<color=white>" + EscapeMarks(player.Name()) + "</color>"));
}

template <class Line>
Line& EventLogPanel::AddLine(const Line& reference) {
    auto& line = GetWorld().Instantiate<Line>(reference.Object(), {.parent = content.Get()});
    line.Object().SetSiblingIndex(0);
    line.Object().SetActive(true);
    return line;
}

void EventLogPanel::CreateMessage(const std::string& killerName, const std::string& victimName, KillType type,
                                  bool killerIsAlly, bool victimIsAlly) {
    if (victimName.empty()) return;
    AddLine(*_killLogLineReference)
        .Setup(killerName, _viewSettings->GetEventLogIcon(type), victimName, killerIsAlly, victimIsAlly);
}

void EventLogPanel::CreateMessage(const std::string& text) {
    AddLine(*eventLogLineReference).Setup(text, {1, 1, 1, 1});
}

}  // namespace Corvane::Falvora::UI
