/*
 * Queues spoken messages and plays them one at a time through a single source. The battle's end,
 * repairs and the altitude check add to the queue through PlayVoice; OnFrame takes the front one
 * once the source is silent. The queue holds pointers into _voicesReferences, so that list must
 * not change while messages wait. Init must come before OnStart, which uses both of its references
 * unchecked.
 */
#include "presentation/sound/VoiceController.h"

#include <algorithm>

#include "engine/base/Random.h"
#include "engine/sound/AudioSource.h"

namespace Corvane::Falvora::Sound {

void Voice::Describe(Type<Voice>& type) {
    type.Fields<&Voice::Id, &Voice::_voices>();
}

std::shared_ptr<SoundClip> Voice::GetRandomVoice() const {
    return _voices.empty() ? nullptr : Random::Shared().Element(_voices);
}

void VoiceController::Describe(Type<VoiceController>& type) {
    type.Fields<&VoiceController::_voiceAduioSource, &VoiceController::_voicesReferences>();
}

void VoiceController::Init(BattleUnitsHolder& unitsHolder, RoomManager& roomManager) {
    _unitsHolder = &unitsHolder;
    _roomManager = &roomManager;
}

void VoiceController::OnStart() {
    PlayVoice(VoiceId::ReadyToTakeOff, true);
    _roomManager->OnBattleFinished.Subscribe(this, &VoiceController::OnBattleFinished);
    _unitsHolder->OnPlayerUpdated.Subscribe(this, &VoiceController::OnPlayerUpdated);
    // A player who was there before the subscription would otherwise be missed.
    if (Unit* player = _unitsHolder->Player()) OnPlayerUpdated(nullptr, *player);
}

void VoiceController::OnPlayerUpdated(Unit* previous, Unit& current) {
    if (previous) previous->EventsManager().OnRepair.Unsubscribe(this, &VoiceController::OnRepair);
    current.EventsManager().OnRepair.Subscribe(this, &VoiceController::OnRepair);
    _currentUnit = &current;
}

const Voice* VoiceController::GetVoice(VoiceId voiceId) const {
    const auto found = std::ranges::find(_voicesReferences, voiceId, &Voice::Id);
    return found == _voicesReferences.end() ? nullptr : &*found;
}

/// The last word: from then on the aircraft flies by itself.
void VoiceController::OnBattleFinished(const std::shared_ptr<BattleResult>&) {
    // Must be queued before the flag is set, since PlayVoice refuses everything after that.
    // Messages already waiting are still played.
    PlayVoice(VoiceId::BackToBase, true);
    _isOver = true;
}

void VoiceController::PlayVoice(VoiceId voiceName, bool checkForDublicated) {
    if (_isOver) return;
    const Voice* voice = GetVoice(voiceName);
    // Only waiting messages count: one that is being played has left the list and can be queued
    // again.
    if (!voice || (checkForDublicated && std::ranges::count(_voiceProcessorList, voice) > 0)) return;
    _voiceProcessorList.push_back(voice);
}

void VoiceController::OnFrame() {
    if (_voiceAduioSource->IsPlaying()) return;
    PlayNext();
    CheckAltitude();
}

void VoiceController::PlayNext() {
    if (_voiceProcessorList.empty()) return;
    const Voice& next = *_voiceProcessorList.front();
    _voiceProcessorList.erase(_voiceProcessorList.begin());
    _voiceAduioSource->PlayOnce(next.GetRandomVoice());
}

void VoiceController::CheckAltitude() {
    if (!_currentUnit || _currentUnit->Data()->Status().IsDead) return;
    const int altitude = int(_currentUnit->Data()->Flight()->RadioAltitude);
    // The cast has dropped the fraction, so 1.9 gives no warning and 130.9 still does. As the last
    // time starts at 0, none comes in the clock's first 20 seconds.
    if (altitude < 2 || altitude > 130 || Time::Now() - _lastAltitudeMessage <= MESSAGE_INTERVAL) return;
    _lastAltitudeMessage = Time::Now();
    PlayVoice(VoiceId::LowAltitude, true);
}

}  // namespace Corvane::Falvora::Sound
