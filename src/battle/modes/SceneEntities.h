#pragma once

#include <array>

#include "battle/BattleUnitsHolder.h"
#include "data/rooms/RoomManager.h"

namespace Corvane::Falvora::Battle {

/// The motherships of both teams with their guns, or the air defence of both. They belong to two users whom no server
/// knows. The master client creates them, once in a battle, and controls them; all others follow what he sends.
class SceneEntities {
public:
    static constexpr std::array Teams{0, 1};
    using Owners = std::array<int, Teams.size()>;  // user ids, by team

    SceneEntities(Owners owners, BattleUnitsHolder& unitsHolder, RoomManager& roomManager)
        : _owners(owners), _unitsHolder(unitsHolder), _roomManager(roomManager) {}

    int OwnerOf(int team) const { return _owners[team]; }

    /// Gives the living ones the controllers for what this client is now, master or not.
    void AssignControl(UnitControlType controlledMothershipType = UnitControlType::MothershipStatic);

private:
    Owners _owners;
    BattleUnitsHolder& _unitsHolder;
    RoomManager& _roomManager;
};

}  // namespace Corvane::Falvora::Battle
