#include "engine/sound/AudioSource.h"

#include "engine/base/Jump.h"

namespace Kite {

/// The speed at which something has moved there.
static Vector3 SoundVelocity(Vector3 from, Vector3 to) {
    float seconds = Time::UnscaledDelta();
    Vector3 way = to - from;
    return seconds > 0 && !IsJump(way, seconds) ? way / seconds : ZeroVector;
}

void AudioSource::OnEnable() {
    Connect(GetWorld().Part<SoundOutput>());
    _isPlaced = false;
    if (playsOnEnable) Play();
}

void AudioSource::OnLateFrame() {
    if (spatialBlend <= 0 || !IsPlaying()) {
        _isPlaced = false;
        return;
    }
    Vector3 place = Object().Position();
    velocity = _isPlaced ? SoundVelocity(position, place) : ZeroVector;
    position = place;
    _isPlaced = true;
}

void AudioSource::OnDisable() {
    Connect(nullptr);
}

void AudioSource::Describe(Type<AudioSource>& type) {
    type.Fields<&AudioSource::clip, &AudioSource::group, &AudioSource::volume, &AudioSource::pitch,
                &AudioSource::isLooping, &AudioSource::isMuted, &AudioSource::spatialBlend, &AudioSource::minDistance,
                &AudioSource::maxDistance, &AudioSource::rollOff, &AudioSource::dopplerLevel,
                &AudioSource::playsOnEnable>();
    type.RunsAt(FrameOrder::FramePump);  // when everything has moved
}

void AudioListener::OnEnable() {
    _output = GetWorld().Part<SoundOutput>();
    if (_output) _output->listener = this;
    _isPlaced = false;
}

void AudioListener::OnLateFrame() {
    if (_output && !_output->listener) _output->listener = this;  // the other one is gone
    if (!_output || _output->listener.Get() != this) return;
    Vector3 place = Object().Position();
    _output->velocity = _isPlaced ? SoundVelocity(_output->position, place) : ZeroVector;
    _output->position = place;
    _output->rotation = Object().Rotation();
    _isPlaced = true;
}

void AudioListener::OnDisable() {
    if (_output && _output->listener.Get() == this) _output->listener = nullptr;
}

void AudioListener::Describe(Type<AudioListener>& type) {
    type.RunsAt(FrameOrder::FramePump);
}

}  // namespace Kite
