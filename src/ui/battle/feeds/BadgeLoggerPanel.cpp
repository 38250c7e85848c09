#include "ui/battle/feeds/BadgeLoggerPanel.h"

#include "data/rooms/BattleProfile.h"
#include "ui/battle/feeds/BattleTokens.h"
#include "ui/framework/BadgeTypeMetthods.h"

namespace Corvane::Falvora::UI {

void BadgeLoggerPanel::Describe(Type<BadgeLoggerPanel>& type) {
    type.Fields<&BadgeLoggerPanel::_tokensController>();
}

void BadgeLoggerPanel::Init(IStaticDataAccessor& staticData, BattleSettings& battleSettings,
                            PlayerProfile& playerProfile, IBattleEventsSyncronizer& battleEvents,
                            ShopViewSettings& shopViewSettings) {
    _staticData = &staticData;
    _battleSettings = &battleSettings;
    _playerProfile = &playerProfile;
    _shopViewSettings = &shopViewSettings;
    battleEvents.OnBattleEvent.Subscribe(this, &BadgeLoggerPanel::OnBattleEvent);
}

void BadgeLoggerPanel::OnBattleEvent(const std::shared_ptr<BattleEventData>& data) {
    if (data->Target == _playerProfile->Id()) CreateBadge(data->EventId);
}

const BattleEventSettings* BadgeLoggerPanel::FindSettings(BattleEvent badge) const {
    for (const GameModeSettings& mode : _staticData->GameData()->GameModesSettings) {
        if (mode.GameMode != _battleSettings->Mode) continue;
        for (const BattleEventSettings& settings : mode.BattleEvents)
            if (settings.BattleEvent == badge) return &settings;
    }
    return nullptr;
}

void BadgeLoggerPanel::CreateBadge(BattleEvent badge) {
    const BattleEventSettings* settings = BattleEventExtension::IsViewable(badge) ? FindSettings(badge) : nullptr;
    if (!settings) return;
    if (SpriteRef icon = _shopViewSettings->GetBadge(BadgeTypeMetthods::GetName(badge))) {
        CreateBadge(BadgeTypeMetthods::GetBadgeLocalizedName(badge), std::move(icon), settings->Score);
    }
}

void BadgeLoggerPanel::CreateBadge(std::string text, SpriteRef icon, int score) {
    _tokensController->AddToken({std::move(text), std::move(icon), score});
}

}  // namespace Corvane::Falvora::UI
