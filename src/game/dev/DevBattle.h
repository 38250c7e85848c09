#pragma once

#include <optional>
#include <string>

#include "data/VessikRoomType.h"
#include "engine/scene/Template.h"

namespace Corvane::Falvora {

inline namespace Battle {
class SpawnPoint;
}
inline namespace Services {
class RoomManager;
}
inline namespace Units {
class Unit;
}

/// An offline battle that a developer asks for on the command line.
struct DevBattleOrder {
    VessikRoomType mode = VessikRoomType::TeamDeathMatch;
    std::string map = {};  // any if none is named
    int duration = 0;      // seconds; 0 is the usual
    std::optional<int> bots = {};
    int team = 0;
    bool isFlownByForces = false;  // the player's aircraft, all the time, not only after a collision
};

/// Leads from signing in straight into such a battle. For the modes that players only meet online it also stands in for
/// the server: it ends the battle at the mode's points or when the time is up, and gives motherships their teams.
class DevBattle : public Component {
public:
    static constexpr const char* Scene = "Scenes/Test/Battle";  // in place of the game's first
    /// It is read once the player is signed in.
    static DevBattleOrder& Order();

    void OnCreate() override { Object().KeepOnSceneLoads(); }
    void OnStart() override { StartRoutine(Run()); }
    static void Describe(Type<DevBattle>& type) { type.Fields<&DevBattle::_instruments>(); }

private:
    static constexpr float CheckSeconds = 0.5f;  // from one look at clock and points to the next

    Routine Run();
    void OnRoomReady();
    void OnUnitSpawned(Unit& unit, SpawnPoint&);
    bool IsDecided() const;

    std::shared_ptr<Template> _instruments;  // shown over the battle
    RoomManager* _room = nullptr;
};

}  // namespace Corvane::Falvora
