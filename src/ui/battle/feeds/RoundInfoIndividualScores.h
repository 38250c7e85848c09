/*
 * Declares the component that compares the player's score with the best one. It works on the room,
 * the events and the profile given to Init, whose pointers are null before that.
 */
#pragma once

#include "battle/events/BattleEventsCenter.h"
#include "data/rooms/RoomManager.h"

namespace Corvane::Falvora::UI {

/// In a deathmatch: the player's score beside that of the leader.
class RoundInfoIndividualScores : public Component {
public:
    static void Describe(Type<RoundInfoIndividualScores>& type);
    void Init(RoomManager& roomManager, BattleEventsCenter& battleEvents, PlayerProfile& profile);

    void ResetupPlayerScores();

    void OnStart() override;

private:
    std::string ScoreLine(const BattleProfile& participant) const;
    void SetColors(bool isPlayerLeading);

    Ref<Text> _leftLabel, _rightLabel;
    Ref<Image> _leftLabelBackground, _rightLabelBackground;
    // Backgrounds and labels of a side share their first three components; only the fourth
    // differs, 0.2 against 1.
    Color _friendlyBackColor{0, 0.8f, 1, 0.2f}, _enemyBackColor{1, 0.2f, 0, 0.2f};
    Color _friendlyLabelColor{0, 0.8f, 1, 1}, _enemyLabelColor{1, 0.2f, 0, 1};

    RoomManager* _roomManager = nullptr;
    BattleEventsCenter* _battleEvents = nullptr;
    PlayerProfile* _profile = nullptr;
};

}  // namespace Corvane::Falvora::UI
