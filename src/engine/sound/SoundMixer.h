#pragma once

#include <optional>
#include <string_view>
#include <vector>

#include "engine/base/NameId.h"
#include "engine/scene/Type.h"

namespace Kite {

/// How a mixer is built, authored in "settings/Mixer". Groups lie in a tree; what
/// a group takes away is taken from all below it. A parameter is a group's own
/// volume, set by its name (the sliders of the sound settings). A snapshot is a
/// named set of further levels, into which the mixer can glide (the stems of the
/// music); the first one holds at the start.
struct MixerLayout {
    struct Group {
        NameId name, parameter = {};
        float decibels = 0;
        std::vector<Group> groups = {};
        static void Describe(Type<Group>& type);
    };
    struct Level {
        NameId group;
        float decibels = 0;
        static void Describe(Type<Level>& type);
    };
    struct Snapshot {
        NameId name;
        std::vector<Level> levels = {};  // groups that are not named stay as they are authored
        static void Describe(Type<Snapshot>& type);
    };

    std::vector<Group> groups = {};
    std::vector<Snapshot> snapshots = {};
    static void Describe(Type<MixerLayout>& type);
};

/// How loud the kinds of sound are.
class SoundMixer {
public:
    static constexpr float SilentDecibels = -80;  // this or less is not heard

    /// A mixer without groups plays everything at full volume.
    SoundMixer() = default;
    explicit SoundMixer(const MixerLayout& layout);

    /// False, and a warning once, if there is no such parameter.
    bool SetParameter(NameId parameter, float decibels);
    std::optional<float> Parameter(NameId parameter) const;

    /// The group of this name, else the first whose name contains it, else the empty name.
    NameId FindGroup(std::string_view name) const;

    /// Glides there from what is heard now. False, and a warning, if there is no such snapshot.
    bool TransitionTo(NameId snapshot, float seconds);
    NameId CurrentSnapshot() const;  // the one it has reached or is on its way to

    /// What is left of a sound's amplitude in a group; 1 where there is no such group.
    float Gain(NameId group) const;

    /// Once a frame, with the real time that has passed.
    void Advance(float seconds);

private:
    struct Group {
        NameId name, parameter;
        int parent;
        float decibels;
        float level = 1, levelBefore = 1;  // amplitude that the snapshot leaves, now and when the transition began
    };

    struct Snapshot {
        NameId name;
        std::vector<float> levels;  // amplitude for each group
    };

    void AddGroup(const MixerLayout::Group& group, int parent);
    int IndexOf(NameId group) const;

    std::vector<Group> _groups;
    std::vector<Snapshot> _snapshots;
    std::size_t _snapshot = 0;
    float _transition = 0, _transitionSeconds = 0;
    std::vector<NameId> _missing;  // warned about
};

}  // namespace Kite
