/*
 * Starts all stems of the music as looping sources and changes the mood only through mixer
 * snapshots, so a new mood doesn't restart a stem. OnFrame picks the snapshot from the player's
 * state until the battle ends; then a routine takes over. Init must come before the first OnFrame,
 * which uses the units holder unchecked.
 */
#include "presentation/sound/MultitrackController.h"

#include "engine/base/Log.h"
#include "engine/sound/AudioSource.h"

namespace Corvane::Falvora::Sound {

std::string MultitrackSnapshotMethods::GetMultitrackSnapshot(MultitrackSnapshot snapshot) {
    // Relies on the moods being numbered without gaps from Default to FullTrack.
    if (snapshot >= MultitrackSnapshot::Default && snapshot <= MultitrackSnapshot::FullTrack)
        return EnumToText(snapshot);
    Log::Error("Unknown snapshot " + EnumToText(snapshot));
    return {};
}

void Multitrack::Describe(Type<Multitrack>& type) {
    type.Fields<&Multitrack::_track, &Multitrack::_channel>();
}

void MultitrackController::Describe(Type<MultitrackController>& type) {
    using Self = MultitrackController;
    type.Fields<&Self::_trackList, &Self::_startSnapshot>();
    type.Operations<&Self::SetSnapshotPrelude, &Self::SetSnapshotBattle, &Self::SetSnapshotFullTrack>();
}

void MultitrackController::Init(BattleUnitsHolder& unitsHolder, RoomManager& roomManager) {
    _unitsHolder = &unitsHolder;
    roomManager.OnBattleFinished.Subscribe(this, &MultitrackController::OnBattleFinished);
}

void MultitrackController::OnBattleFinished(const std::shared_ptr<BattleResult>&) {
    // The flag lets the result play just once and stops OnFrame from choosing a mood over it.
    if (!std::exchange(_isOver, true)) StartRoutine(PlayResult());
}

Routine MultitrackController::PlayResult() {
    for (AudioSource* source : Object().GetAllBelow<AudioSource>()) source->Stop();
    co_await RealSeconds(FANFARE_TIME);
    // The snapshot is set without a glide while the sources are stopped, so they come back already
    // calm.
    GlideTo(MultitrackSnapshot::Prelude, 0);
    for (AudioSource* source : Object().GetAllBelow<AudioSource>()) source->Play();
}

/// Without a glide, or the first seconds would be those of the last battle's mood.
void MultitrackController::OnStart() {
    GlideTo(_startSnapshot, 0);
    CreateTrack();
}

void MultitrackController::CreateTrack() {
    const SoundOutput* output = GetWorld().Part<SoundOutput>();
    if (!output) return;
    for (const Multitrack& track : _trackList) {
        AudioSource& source = Object().Add<AudioSource>();
        source.group = output->mixer.FindGroup(track._channel);
        source.clip = track._track;
        source.isLooping = true;
        source.Play();
    }
}

void MultitrackController::OnFrame() {
    if (_isOver) return;
    if (const Unit* unit = _unitsHolder->Player(); unit && unit->Data() != _player) _player = unit->Data();
    if (!_player) return;
    const StatusData& status = _player->Status();
    if (status.IsDead) return SetSnapshotPrelude();

    const bool hasContact = status.PrimaryWeaponTarget() || status.SecondaryWeaponTarget() ||
                            !_player->Battle().RegistratedMissiles().empty();
    if (hasContact) _hardBattleStart = Time::Now();
    // After a contact at 100 s the full track is chosen until just before 130 s. With the start
    // value of -30, a clock at 0 gives 0 + 30 = 30, which isn't less than 30, so it isn't chosen
    // before a first contact.
    Time::Now() - _hardBattleStart < FULL_TRACK_TIME ? SetSnapshotFullTrack() : SetSnapshotBattle();
}

void MultitrackController::SetSnapshot(MultitrackSnapshot snapshot) {
    // OnFrame asks for the same mood frame after frame; without this test the glide would be
    // started anew each time.
    if (snapshot != _currentSnapshot) GlideTo(snapshot, TRANSITION_TIME);
}

void MultitrackController::GlideTo(MultitrackSnapshot snapshot, float seconds) {
    _currentSnapshot = snapshot;
    if (SoundOutput* output = GetWorld().Part<SoundOutput>())
        output->mixer.TransitionTo(NameId(MultitrackSnapshotMethods::GetMultitrackSnapshot(snapshot)), seconds);
}

}  // namespace Corvane::Falvora::Sound
