#pragma once

#include <array>

#include "battle/BattleUnitsHolder.h"
#include "data/rooms/RoomManager.h"
#include "units/IEntitiesCreator.h"

namespace Corvane::Falvora::Battle {

class OnlineEntitiesCreator;

/// The motherships of both teams with their guns, or the air defence of both. They belong to two users whom no server
/// knows. The master client creates them, once in a battle, and controls them; all others follow what he sends.
class SceneEntities {
public:
    static constexpr std::array Teams{0, 1};
    using Owners = std::array<int, Teams.size()>;  ///< user ids, by team

    /// `killEvent` is what those get who destroy one of them.
    SceneEntities(Owners owners, BattleEvent killEvent, const IEntitiesCreator& entityCreator,
                  BattleUnitsHolder& unitsHolder, RoomManager& roomManager);

    int OwnerOf(int team) const { return _owners[team]; }

    /// Gives the living ones the controllers for what this client is now, master or not.
    void AssignControl(UnitControlType controlledMothershipType = UnitControlType::MothershipStatic);
    /// True once: if this client is master, and nobody has created them yet.
    bool ClaimCreation();

private:
    bool MayHaveBeenThere() const;
    void ChangeControl(Unit& unit, UnitControlType controlType);

    Owners _owners;
    BattleEvent _killEvent;
    const OnlineEntitiesCreator* _onlineCreator;  // none offline
    BattleUnitsHolder& _unitsHolder;
    RoomManager& _roomManager;
    bool _areRequested = false;  // by this client; the registry hears of them some frames later
};

}  // namespace Corvane::Falvora::Battle
