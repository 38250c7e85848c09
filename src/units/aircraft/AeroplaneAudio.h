#pragma once

#include "data/rooms/RoomManager.h"
#include "units/Unit.h"

namespace Corvane::Falvora::Units {

/// The three loops of an aircraft in a battle: the engine follows the throttle, the afterburner roars while it is lit,
/// the wind grows with the speed. All is silent soon after the battle's end.
class AeroplaneAudio : public UnitController {
public:
    using Base = UnitController;

    void Init(RoomManager& roomManager);

    void OnStart() override;
    void OnFrame() override;

private:
    struct AdvancedSettings {
        float engineMinDistance = 20, engineMaxDistance = 1000;  // m
        float engineDopplerLevel = 1;
        float windMinDistance = 10, windMaxDistance = 100;
        float windDopplerLevel = 1;
        float windMasterVolume = 0.2f;
    };

    void UpdateSounds();
    void OnBattleFinished(const std::shared_ptr<BattleResult>&);
    Routine MuteLater();
    void Mute();

    float engineMinThrottlePitch = 0.4f, engineMaxThrottlePitch = 2;
    float engineFwdSpeedMultiplier = 0.002f;  // further pitch for each m/s
    float windBasePitch = 0.2f, windSpeedPitchFactor = 0.004f;
    float windMaxSpeedVolume = 100;  // m/s, from where on it doesn't get louder
    float forsageMinThrottlePitch = 0.8f, forsageMaxThrottlePitch = 1;
    AdvancedSettings m_AdvancedSetttings;

    // Of the model; each may be none.
    Ref<AudioSource> _engineSoundSource, _windSoundSource, _forsageSoundSource;
    float refEngineSoundVolume = 0, refForsageSoundVolume = 0;
    RoomManager* _roomManager = nullptr;
    bool _isFinished = false;
};

/// For a template whose aircraft shall make no noise.
class AeroplaneAudioStub : public UnitController {
public:
    using Base = UnitController;
    void OnStart() override;
};

}  // namespace Corvane::Falvora::Units
