#pragma once

#include <deque>
#include <vector>

#include "ui/battle/feeds/BadgeLoggerItem.h"

namespace Corvane::Falvora::UI {

class BattleToken;

/// Shows badges in the order in which they came, with a breath between two. They wait while all tokens are busy.
class BattleTokens : public Component {
public:
    static constexpr float PAUSE_BETWEEN_NOTIFICATIONS = 0.3f;  // seconds

    static void Describe(Type<BattleTokens>& type);

    void AddToken(BadgeLoggerItem battleToken);

    void OnFrame() override;

private:
    bool TryShowNext();

    std::vector<Ref<BattleToken>> _widgets;
    Ref<AudioSource> _audioSource;
    std::deque<BadgeLoggerItem> _notifications;
    float _currentPause = 0;
};

}  // namespace Corvane::Falvora::UI
