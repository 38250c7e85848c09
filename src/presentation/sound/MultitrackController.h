#pragma once

#include <memory>
#include <string>
#include <vector>

#include "battle/BattleUnitsHolder.h"
#include "data/rooms/RoomManager.h"

namespace Corvane::Falvora::Sound {

/// The moods of the battle's music. Each is a snapshot of the mixer that lets some of the stems be heard.
enum class MultitrackSnapshot { Default = 0, Prelude = 1, Battle = 2, FullTrack = 3 };

namespace MultitrackSnapshotMethods {
/// Its name in the mixer; empty, with an error in the log, for what is no mood.
std::string GetMultitrackSnapshot(MultitrackSnapshot snapshot);
}  // namespace MultitrackSnapshotMethods

/// One stem of the music, and the mixer's group in which it plays.
struct Multitrack {
    std::shared_ptr<SoundClip> _track;
    std::string _channel = "Channel";

    static void Describe(Type<Multitrack>& type);
};

/// Plays the battle's music: all its stems at once and in step. It is calm while the player is dead, and full for half
/// a minute after he has had an enemy in his sight or a missile behind him. The result begins with a fanfare of its
/// own; after that the calm part comes back.
class MultitrackController : public Component {
public:
    void Init(BattleUnitsHolder& unitsHolder, RoomManager& roomManager);

    /// The music glides there.
    void SetSnapshot(MultitrackSnapshot snapshot);
    void SetSnapshotPrelude() { SetSnapshot(MultitrackSnapshot::Prelude); }
    void SetSnapshotBattle() { SetSnapshot(MultitrackSnapshot::Battle); }
    void SetSnapshotFullTrack() { SetSnapshot(MultitrackSnapshot::FullTrack); }

    void OnStart() override;
    void OnFrame() override;
    static void Describe(Type<MultitrackController>& type);

private:
    static constexpr float FULL_TRACK_TIME = 30;  // seconds
    static constexpr float TRANSITION_TIME = 5;

    static constexpr float FANFARE_TIME = 5;

    void CreateTrack();
    void OnBattleFinished(const std::shared_ptr<BattleResult>& result);
    Routine PlayResult();
    void GlideTo(MultitrackSnapshot snapshot, float seconds);

    std::vector<Multitrack> _trackList;
    MultitrackSnapshot _startSnapshot = MultitrackSnapshot::Prelude;
    MultitrackSnapshot _currentSnapshot = MultitrackSnapshot::Default;
    bool _isOver = false;
    BattleUnitsHolder* _unitsHolder = nullptr;
    std::shared_ptr<UnitData> _player;          // outlives his aircraft, which is gone in the frame of its death
    float _hardBattleStart = -FULL_TRACK_TIME;  // the last contact with the enemy
};

}  // namespace Corvane::Falvora::Sound
