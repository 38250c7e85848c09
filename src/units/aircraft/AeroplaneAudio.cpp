/*
 * Drives the engine, afterburner and wind loops of the aircraft's model from its flight data, and
 * silences them after the battle. Init has to come before OnStart, which asks the room manager
 * whether the battle is already over. OnStart prepares and starts the loops, then OnFrame adjusts
 * them until _isFinished is set; from there on the fading routine alone moves the volumes. The
 * stub just disables the same three sources.
 */
#include "units/aircraft/AeroplaneAudio.h"

#include "engine/sound/AudioSource.h"
#include "presentation/dolls/AircraftDollDataHolder.h"

namespace Corvane::Falvora::Units {

void AeroplaneAudio::Init(RoomManager& roomManager) {
    _roomManager = &roomManager;
    _roomManager->OnBattleFinished.Subscribe(this, &AeroplaneAudio::OnBattleFinished);
}

// ---- while it flies ----

void AeroplaneAudio::OnStart() {
    const AircraftDollDataHolder& model = *Unit()->AircraftDataHolder();
    _engineSoundSource = model.EngineAudioSource();
    _forsageSoundSource = model.ForsageAudioSource();
    _windSoundSource = model.WindAudioSource();

    const AdvancedSettings& settings = m_AdvancedSetttings;
    const auto setUp = [](AudioSource* source, float minDistance, float maxDistance, float dopplerLevel) {
        if (!source) return;
        // Playing is left to OnStart, which calls Play only after the first update.
        source->playsOnEnable = false;
        source->volume = 0;
        source->isLooping = true;
        source->spatialBlend = 1;
        source->minDistance = minDistance;
        source->maxDistance = maxDistance;
        source->dopplerLevel = dopplerLevel;
    };
    for (AudioSource* source : {_engineSoundSource.Get(), _forsageSoundSource.Get()}) {
        setUp(source, settings.engineMinDistance, settings.engineMaxDistance, settings.engineDopplerLevel);
        // The wind is left out and keeps the roll-off it has from the model.
        if (source) source->rollOff = RollOff::Linear;
    }
    setUp(_windSoundSource.Get(), settings.windMinDistance, settings.windMaxDistance, settings.windDopplerLevel);

    // Done before Play, so that pitch and wind volume fit from the first moment. The engine and
    // the afterburner still swell from 0, as their volumes are smoothed.
    UpdateSounds();
    for (AudioSource* source : {_engineSoundSource.Get(), _forsageSoundSource.Get(), _windSoundSource.Get()})
        if (source) source->Play();
    if (_roomManager->Finished()) Mute();  // it was on its way when the battle ended
}

void AeroplaneAudio::OnFrame() {
    if (!_isFinished) UpdateSounds();
}

void AeroplaneAudio::UpdateSounds() {
    const float speed = Unit()->Data()->Flight()->SpeedModulo;
    // The pilot's own record, since no flight model runs for an aircraft that is flown elsewhere.
    const float throttle = Clamp01(Unit()->AircraftData()->FlightInput()->Throttle);

    if (AudioSource* engine = _engineSoundSource.Get()) {
        constexpr float IdleVolume = 0.5f;
        // The wanted volume never falls below 0.5, so an idling engine is still heard. The
        // smoothing keeps its state in the ref field between frames, so each source needs its own.
        engine->volume =
            SmoothDamp(engine->volume, std::max(throttle, IdleVolume), refEngineSoundVolume, 1, Time::Delta());
        // At full throttle, full volume and 200 m/s this is 2 + 0.4 = 2.4. The speed's share is
        // weighted with the volume just set.
        engine->pitch = Lerp(engineMinThrottlePitch, engineMaxThrottlePitch, throttle) +
                        speed * engineFwdSpeedMultiplier * engine->volume;
    }
    if (AudioSource* forsage = _forsageSoundSource.Get()) {
        const float wanted = Unit()->AircraftData()->FlightInput()->AfterburnersOn ? 1.0f : 0.0f;
        // The smoothing time is a tenth of the engine's, so the afterburner comes and goes almost
        // at once.
        forsage->volume = SmoothDamp(forsage->volume, wanted, refForsageSoundVolume, 0.1f, Time::Delta());
        forsage->pitch = Lerp(forsageMinThrottlePitch, forsageMaxThrottlePitch, throttle);
    }
    if (AudioSource* wind = _windSoundSource.Get()) {
        wind->pitch = windBasePitch + speed * windSpeedPitchFactor;
        // At 50 m/s this is 0.5 * 0.2 = 0.1, and from 100 m/s on 0.2.
        wind->volume = Clamp01(speed / windMaxSpeedVolume) * m_AdvancedSetttings.windMasterVolume;
    }
}

// ---- after the battle ----

void AeroplaneAudio::OnBattleFinished(const std::shared_ptr<BattleResult>&) {
    // Unsubscribed at once, so that a repeated event cannot start a second fade.
    _roomManager->OnBattleFinished.Unsubscribe(this, &AeroplaneAudio::OnBattleFinished);
    if (Object().IsActive()) {
        StartRoutine(MuteLater());
    } else {
        // An inactive aircraft is muted immediately, without the delay and the fade.
        Mute();
    }
}

Routine AeroplaneAudio::MuteLater() {
    constexpr float AsBefore = 3, Fading = 1;
    co_await Seconds(AsBefore);
    // Set before the fade, or OnFrame would write its own volumes over the falling ones.
    _isFinished = true;
    // The starting volumes are remembered, so that each frame takes a share of them: with 0.5 s
    // left, half. Scaling the current volume again and again would fade far too quickly.
    std::vector<std::pair<Ref<AudioSource>, float>> loops;
    for (const auto& source : {_engineSoundSource, _forsageSoundSource, _windSoundSource})
        if (source) loops.emplace_back(source, source->volume);
    for (float left = Fading; left > 0; left -= Time::Delta()) {
        // The references are tested again in each frame, because a source may vanish while the
        // routine waits.
        for (const auto& [source, volume] : loops)
            if (source) source->volume = volume * left / Fading;
        co_await NextFrame();
    }
    // The loop's last step can leave a little volume, which this cuts off.
    Mute();
}

/// Its weapons and effects, too.
void AeroplaneAudio::Mute() {
    // Needed here as well, since not every caller has come through MuteLater.
    _isFinished = true;
    for (AudioSource* source : Object().GetAllBelow<AudioSource>()) source->isMuted = true;
}

// ---- without noise ----

void AeroplaneAudioStub::OnStart() {
    const AircraftDollDataHolder& model = *Unit()->AircraftDataHolder();
    for (AudioSource* source : {model.EngineAudioSource(), model.ForsageAudioSource(), model.WindAudioSource()})
        if (source) source->SetEnabled(false);
}

}  // namespace Corvane::Falvora::Units
