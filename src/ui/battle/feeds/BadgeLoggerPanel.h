#pragma once

#include "data/BattleSettings.h"
#include "data/GameServerInterfaces.h"
#include "data/IStaticDataAccessor.h"
#include "data/StaticGameData.h"
#include "data/profile/PlayerProfile.h"
#include "data/rooms/BattleRecords.h"
#include "ui/framework/ShopViewSettings.h"
#include "ui/framework/UiPanelBehaviour.h"

namespace Corvane::Falvora::UI {

class BattleTokens;

/// Gives the player a badge for each of his deeds that counts in this mode.
class BadgeLoggerPanel : public UiPanelBehaviour {
public:
    using Base = UiPanelBehaviour;
    static void Describe(Type<BadgeLoggerPanel>& type);
    void Init(IStaticDataAccessor& staticData, BattleSettings& battleSettings, PlayerProfile& playerProfile,
              IBattleEventsSyncronizer& battleEvents, ShopViewSettings& shopViewSettings);

    void CreateBadge(BattleEvent badge);
    void CreateBadge(std::string text, SpriteRef icon, int score);

private:
    void OnBattleEvent(const std::shared_ptr<BattleEventData>& data);
    const BattleEventSettings* FindSettings(BattleEvent badge) const;

    Ref<BattleTokens> _tokensController;
    IStaticDataAccessor* _staticData = nullptr;
    BattleSettings* _battleSettings = nullptr;
    PlayerProfile* _playerProfile = nullptr;
    ShopViewSettings* _shopViewSettings = nullptr;
};

}  // namespace Corvane::Falvora::UI
