#include "ui/battle/feeds/BattleTokens.h"

#include <algorithm>

#include "engine/scene/Time.h"
#include "engine/sound/AudioSource.h"
#include "ui/battle/feeds/BattleToken.h"

namespace Corvane::Falvora::UI {

void BattleTokens::Describe(Type<BattleTokens>& type) {
    type.Fields<&BattleTokens::_widgets, &BattleTokens::_audioSource>();
}

void BattleTokens::AddToken(BadgeLoggerItem battleToken) {
    _notifications.push_back(std::move(battleToken));
    Object().SetActive(true);
}

void BattleTokens::OnFrame() {
    if (_currentPause < PAUSE_BETWEEN_NOTIFICATIONS) {
        _currentPause += Time::Delta();
    } else if (!_notifications.empty() && TryShowNext()) {
        _currentPause = 0;
    }
}

bool BattleTokens::TryShowNext() {
    const auto free = std::ranges::find_if(_widgets, [](auto& widget) { return !widget->IsActive(); });
    if (free == _widgets.end()) return false;

    for (auto& widget : _widgets)
        if (widget != *free) widget->SetIndex(widget->Index() + 1);
    BattleToken& token = **free;
    token.SetIndex(0);
    token.Setup(_notifications.front());
    _notifications.pop_front();
    token.Animate();
    _audioSource->Play();
    return true;
}

}  // namespace Corvane::Falvora::UI
