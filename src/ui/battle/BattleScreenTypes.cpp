#include "ui/battle/BattleScreenTypes.h"

#include "data/DynamicServer.h"
#include "engine/scene/Template.h"
#include "services/quests/QuestService.h"
#include "ui/battle/BattleUiStateManager.h"
#include "ui/battle/feeds/BadgeLoggerPanel.h"
#include "ui/battle/feeds/BattleToken.h"
#include "ui/battle/feeds/BattleTokens.h"
#include "ui/battle/feeds/EventLogLine.h"
#include "ui/battle/feeds/EventLogPanel.h"
#include "ui/battle/feeds/KillLogLine.h"
#include "ui/battle/feeds/MessagePanel.h"
#include "ui/battle/feeds/RoundInfoIndividualScores.h"
#include "ui/battle/feeds/RoundInfoPanel.h"
#include "ui/battle/feeds/RoundInfoTeamScores.h"
#include "ui/battle/feeds/RoundInfoTimers.h"
#include "ui/battle/screens/BattleEndScreen.h"
#include "ui/battle/screens/BattleInitializingPanel.h"
#include "ui/battle/screens/BattleRewardCommonBlock.h"
#include "ui/battle/screens/BattleRewardItemBlock.h"
#include "ui/battle/screens/BattleRewardPanel.h"
#include "ui/battle/screens/BattleRewardPanelBadge.h"
#include "ui/battle/screens/BattleRewardPremiumBlock.h"
#include "ui/battle/screens/DeadPanel.h"
#include "ui/battle/screens/MenuPanel.h"
#include "ui/battle/screens/ObserverPanel.h"
#include "ui/battle/screens/RespawnMenuPanel.h"
#include "ui/battle/screens/RespawnUnitItem.h"
#include "ui/battle/screens/ScorePanelAnimatorHelper.h"
#include "ui/battle/screens/ScorePlayerRow.h"
#include "ui/battle/screens/ScoresPanel.h"
#include "ui/battle/screens/ScoresPanelColumn.h"

namespace Corvane::Falvora {

void AddBattleScreenTypes() {
    KnownTypes::Add<BattleUiStateManager>();
    KnownTypes::Add<BadgeLoggerPanel>();
    KnownTypes::Add<BattleToken>();
    KnownTypes::Add<BattleTokens>();
    KnownTypes::Add<EventLogLine>();
    KnownTypes::Add<EventLogPanel>();
    KnownTypes::Add<KillLogLine>();
    KnownTypes::Add<MessagePanel>();
    KnownTypes::Add<RoundInfoIndividualScores>();
    KnownTypes::Add<RoundInfoPanel>();
    KnownTypes::Add<RoundInfoTeamScores>();
    KnownTypes::Add<RoundInfoTimers>();
    KnownTypes::Add<BattleEndScreen>();
    KnownTypes::Add<BattleInitializingPanel>();
    KnownTypes::Add<BattleRewardCommonBlock>();
    KnownTypes::Add<BattleRewardItemBlock>();
    KnownTypes::Add<BattleRewardPanel>();
    KnownTypes::Add<BattleRewardPanelBadge>();
    KnownTypes::Add<BattleRewardPremiumBlock>();
    KnownTypes::Add<DeadPanel>();
    KnownTypes::Add<MenuPanel>();
    KnownTypes::Add<ObserverPanel>();
    KnownTypes::Add<RespawnMenuPanel>();
    KnownTypes::Add<RespawnUnitItem>();
    KnownTypes::Add<ScorePanelAnimatorHelper>();
    KnownTypes::Add<ScorePlayerRow>();
    KnownTypes::Add<ScoresPanel>();
    KnownTypes::Add<ScoresPanelColumn>();
}

}  // namespace Corvane::Falvora
