#include "battle/events/BattleEventsCenter.h"
#include "game/dev/Autopilot.h"
#include "game/dev/Journey.h"

// The steps of a journey that only a battle knows.

namespace Corvane::Falvora {

Context& Journey::BattleContext() const {
    Context* context = _game.world.scenes->Active().context;
    if (!context || !context->TryResolve<BattleEventsCenter>()) throw InvalidOperationError("There is no battle");
    return *context;
}

Routine Journey::SwitchAutopilot(Line line) {
    const bool isOn = line.Word(1) == "on";
    if (!isOn && line.Word(1) != "off") throw ArgumentError("The autopilot is on or off");
    BattleContext();
    Autopilot::Switch(_game.world, isOn);
    co_await NextFrame();
}

Routine Journey::AwaitKill(Line line) {
    struct Witness : Tracked {
        KillType wanted = KillType::None;
        bool hasSeenOne = false;
        void OnKill(Unit&, int, const std::vector<int>&, KillType type) { hasSeenOne |= type == wanted; }
    } witness;
    const auto wanted = EnumFromText<KillType>(line.Word(1));
    if (!wanted) throw ArgumentError("There is no kind of kill " + line.Word(1));
    witness.wanted = *wanted;
    BattleContext().Resolve<BattleEventsCenter>().OnKill.Subscribe(&witness, &Witness::OnKill);
    co_await Await(line.Number(2, Patience), [&witness] { return witness.hasSeenOne ? "" : "There was no such kill"; });
}

Routine Journey::Crash(Line) {
    constexpr float AllHealth = 1;
    if (Unit* player = BattleContext().Resolve<BattleUnitsHolder>().Player()) player->Suicide(AllHealth);
    co_await NextFrame();
}

Routine Journey::SetClock(Line line) {
    BattleContext().Resolve<RoomManager>().SetRemainingTime(std::stoi(line.Word(1)));
    co_return;
}

}  // namespace Corvane::Falvora
