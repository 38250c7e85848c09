#pragma once

#include "server/Turn.h"

namespace Corvane::Falvora::Server {

/// A fresh copy for the player, in no slot.
OwnedItem& AddItem(Player& player, const Item& definition);
/// An item as it is sold, with what sits in its slots. Returns the item's id.
int AddBundle(Turn& turn, const Json& bundle, int lockOn = 0);

/// Whether an item of this key can sit somewhere on such a one.
bool HasSlotFor(const Item& parent, int key);
/// Moves the child there from wherever it is. Returns the ids of all items that changed.
std::vector<int> PutIntoSlot(Player& player, int parent, int slot, int child);

/// What everybody begins with, in his first kit.
void AddFirstAircraft(Player& player, const Content& content);
/// Whoever was stored under another content: what it has no more goes, what sat in slots and the levels of upgrades
/// stay under their names, and nobody is left without an aircraft to fight with.
void FitToContent(Player& player, const Content& content);

/// What the hangar asks for: slots, locks and upgrades.
namespace Hangar {
void SetSlot(Turn& turn, int parent, int slot, int child);
void Lock(Turn& turn, int aircraft, int item);
void SetEquipped(Turn& turn, int item, bool equipped);
void Upgrade(Turn& turn, int points, int item, int group);
void Enchant(Turn& turn, int item, int group);
}  // namespace Hangar

}  // namespace Corvane::Falvora::Server
