#pragma once

#include <memory>
#include <vector>

#include "battle/BattleUnitsHolder.h"
#include "data/rooms/RoomManager.h"

namespace Corvane::Falvora::Sound {

enum class VoiceId { BackToBase, LowAltitude, GetBack, ReadyToTakeOff, Refuel };

/// One thing that the tower says, in any of these recordings.
struct Voice {
    VoiceId Id = VoiceId::BackToBase;
    std::vector<std::shared_ptr<SoundClip>> _voices;

    /// None if there is no recording.
    std::shared_ptr<SoundClip> GetRandomVoice() const;

    static void Describe(Type<Voice>& type);
};

/// The tower speaks to the player, one message after the other.
class VoiceController : public Component {
public:
    void Init(BattleUnitsHolder& unitsHolder, RoomManager& roomManager);

    /// With the check, a message that waits already isn't added again.
    void PlayVoice(VoiceId voiceName, bool checkForDublicated);
    /// None if the tower has no such message.
    const Voice* GetVoice(VoiceId voiceId) const;

    void OnStart() override;
    void OnFrame() override;
    static void Describe(Type<VoiceController>& type);

private:
    static constexpr float MESSAGE_INTERVAL = 20;  // seconds between two warnings of the altitude

    void OnBattleFinished(const std::shared_ptr<BattleResult>&);
    void OnPlayerUpdated(Unit* previous, Unit& current);
    void OnRepair(float) { PlayVoice(VoiceId::Refuel, true); }
    void PlayNext();
    void CheckAltitude();

    Ref<AudioSource> _voiceAduioSource;
    std::vector<Voice> _voicesReferences;
    std::vector<const Voice*> _voiceProcessorList;  // what waits
    Ref<Unit> _currentUnit;
    float _lastAltitudeMessage = 0;
    bool _isOver = false;
    BattleUnitsHolder* _unitsHolder = nullptr;
    RoomManager* _roomManager = nullptr;
};

}  // namespace Corvane::Falvora::Sound
