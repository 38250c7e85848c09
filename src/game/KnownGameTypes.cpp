#include "game/KnownGameTypes.h"

#include "battle/BattleTypes.h"
#include "core/CoreTypes.h"
#include "core/scene/GameLayers.h"
#include "data/DataTypes.h"
#include "flight/FlightTypes.h"
#include "game/contexts/BattleContextInitiator.h"
#include "game/contexts/MainContextInitiator.h"
#include "game/contexts/MenuContextInitiator.h"
#include "game/contexts/StartContextInitiator.h"
#include "game/dev/DevBattle.h"
#include "game/dev/DevInstruments.h"
#include "game/dev/TestUi.h"
#include "game/dev/tools/BattleCheatsPanel.h"
#include "game/dev/tools/GyroAxisTester.h"
#include "game/dev/tools/GyroInputDebugger.h"
#include "game/dev/tools/MouseControl.h"
#include "game/dev/tools/PutBotRelativeToPlayer.h"
#include "game/dev/tools/SwitchSkins.h"
#include "net/NetTypes.h"
#include "presentation/PresentationTypes.h"
#include "services/ServiceTypes.h"
#include "tutorial/TutorialTypes.h"
#include "ui/battle/BattleScreenTypes.h"
#include "ui/battle/BattleUiTypes.h"
#include "ui/battle/HudTypes.h"
#include "ui/framework/FrameworkTypes.h"
#include "ui/hangar/HangarTypes.h"
#include "ui/menu/MenuTypes.h"
#include "ui/menu/progress/ProgressTypes.h"
#include "units/UnitTypes.h"

namespace Corvane::Falvora {

void AddKnownGameTypes() {
    GameLayers::SetNames();

    AddCoreTypes();
    AddDataTypes();
    AddNetTypes();
    AddFlightTypes();
    AddUnitTypes();
    AddBattleTypes();
    AddPresentationTypes();
    AddServiceTypes();
    AddFrameworkTypes();
    AddBattleScreenTypes();
    AddBattleUiTypes();
    AddHudTypes();
    AddMenuTypes();
    AddProgressTypes();
    AddHangarTypes();
    AddTutorialTypes();

    KnownTypes::Add<BattleContextInitiator>();
    KnownTypes::Add<MainContextInitiator>();
    KnownTypes::Add<MenuContextInitiator>();
    KnownTypes::Add<StartContextInitiator>();
    KnownTypes::Add<DevBattle>();
    KnownTypes::Add<DevInstruments>();
    KnownTypes::Add<Test::TestUi>();
    KnownTypes::Add<BattleCheatsPanel, BattleCheatsActivator, MouseControl, PutBotRelativeToPlayer, SwitchSkins>();
    KnownTypes::Add<AxisDetector, GyroAxisTester, GyroInputDebugger>();
}

}  // namespace Corvane::Falvora
