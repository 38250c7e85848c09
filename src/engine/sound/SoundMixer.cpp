#include "engine/sound/SoundMixer.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Log.h"
#include "engine/base/Math.h"

namespace Kite {

static float AmplitudeOf(float decibels) {
    return decibels <= SoundMixer::SilentDecibels ? 0 : std::pow(10.0f, decibels / 20);
}

void MixerLayout::Group::Describe(Type<Group>& type) {
    type.Fields<&Group::name, &Group::parameter, &Group::decibels>();
    type.Field<&Group::groups>("Group");
}

void MixerLayout::Level::Describe(Type<Level>& type) {
    type.Fields<&Level::group, &Level::decibels>();
}

void MixerLayout::Snapshot::Describe(Type<Snapshot>& type) {
    type.Fields<&Snapshot::name>();
    type.Field<&Snapshot::levels>("Level");
}

void MixerLayout::Describe(Type<MixerLayout>& type) {
    type.Field<&MixerLayout::groups>("Group");
    type.Field<&MixerLayout::snapshots>("Snapshot");
}

SoundMixer::SoundMixer(const MixerLayout& layout) {
    for (const MixerLayout::Group& group : layout.groups) AddGroup(group, -1);
    for (const MixerLayout::Snapshot& authored : layout.snapshots) {
        Snapshot snapshot{authored.name, std::vector<float>(_groups.size(), 1)};
        for (const MixerLayout::Level& level : authored.levels) {
            int group = IndexOf(level.group);
            if (group < 0) {
                Log::Error("The mixer's snapshot " + authored.name.Text() +
                           " names a group that isn't there: " + level.group.Text());
            } else {
                snapshot.levels[group] = AmplitudeOf(level.decibels);
            }
        }
        _snapshots.push_back(std::move(snapshot));
    }
    Advance(0);
}

void SoundMixer::AddGroup(const MixerLayout::Group& group, int parent) {
    int index = int(_groups.size());
    _groups.push_back({group.name, group.parameter, parent, group.decibels});
    for (const MixerLayout::Group& child : group.groups) AddGroup(child, index);
}

int SoundMixer::IndexOf(NameId group) const {
    for (int i = 0; i < int(_groups.size()); ++i) {
        if (_groups[i].name == group) return i;
    }
    return -1;
}

bool SoundMixer::SetParameter(NameId parameter, float decibels) {
    for (Group& group : _groups) {
        if (group.parameter != parameter || parameter.IsEmpty()) continue;
        group.decibels = std::isfinite(decibels) ? decibels : SilentDecibels;
        return true;
    }
    if (std::find(_missing.begin(), _missing.end(), parameter) == _missing.end()) {
        _missing.push_back(parameter);
        Log::Warning("The sound mixer has no parameter " + parameter.Text());
    }
    return false;
}

std::optional<float> SoundMixer::Parameter(NameId parameter) const {
    for (const Group& group : _groups) {
        if (group.parameter == parameter && !parameter.IsEmpty()) return group.decibels;
    }
    return std::nullopt;
}

NameId SoundMixer::FindGroup(std::string_view name) const {
    if (name.empty()) return {};
    if (IndexOf(name) >= 0) return name;
    for (const Group& group : _groups) {
        if (group.name.Text().find(name) != std::string::npos) return group.name;
    }
    return {};
}

bool SoundMixer::TransitionTo(NameId snapshot, float seconds) {
    auto found =
        std::find_if(_snapshots.begin(), _snapshots.end(), [&](const Snapshot& each) { return each.name == snapshot; });
    if (found == _snapshots.end()) {
        Log::Warning("The sound mixer has no snapshot " + snapshot.Text());
        return false;
    }
    _snapshot = found - _snapshots.begin();
    _transition = 0;
    _transitionSeconds = std::max(seconds, 0.0f);
    for (Group& group : _groups) group.levelBefore = group.level;
    Advance(0);
    return true;
}

NameId SoundMixer::CurrentSnapshot() const {
    return _snapshots.empty() ? NameId() : _snapshots[_snapshot].name;
}

float SoundMixer::Gain(NameId group) const {
    float gain = 1;
    for (int i = IndexOf(group); i >= 0; i = _groups[i].parent) {
        gain *= AmplitudeOf(_groups[i].decibels) * _groups[i].level;
    }
    return gain;
}

void SoundMixer::Advance(float seconds) {
    if (_snapshots.empty()) return;
    _transition = std::min(_transition + seconds, _transitionSeconds);
    float share = _transitionSeconds > 0 ? _transition / _transitionSeconds : 1;
    for (std::size_t i = 0; i < _groups.size(); ++i) {
        _groups[i].level = Lerp(_groups[i].levelBefore, _snapshots[_snapshot].levels[i], share);
    }
}

}  // namespace Kite
