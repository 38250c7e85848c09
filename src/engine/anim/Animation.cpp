/*
 * Turns the text of authored animations into keys and conditions, and answers what these say for a
 * given time or parameter value. AnimationKeys parses its list once and is then sampled by At as
 * often as needed. AnimatorCondition parses a test and later holds it against the current value.
 * No running time is kept here; the caller passes it in.
 */
#include "engine/anim/Animation.h"

#include <algorithm>

#include "engine/base/Text.h"

namespace Kite {

/// One to four numbers, or a colour.
static Vector4 ReadKeyValue(std::string_view text, FieldReader& reader) {
    // Numbers that aren't written stay 0, so "5 2" gives (5, 2, 0, 0), while a lone "5" fills all
    // four. If anything is left over, be it a word or a fifth number, the whole text goes to the
    // colour reader.
    Vector4 value{0};
    int count = 0;
    std::string_view rest = text = TrimBlanks(text);
    while (!rest.empty() && count < 4) {
        std::string_view word = rest.substr(0, rest.find_first_of(" \t\r\n"));
        std::optional<float> number = ParseNumber<float>(word);
        if (!number) break;
        value[count++] = *number;
        rest = TrimBlanks(rest.substr(word.size()));
    }
    if (count == 1 && rest.empty()) return Vector4(value.x);  // the same for all, as everywhere
    if (count > 0 && rest.empty()) return value;
    Color color = ReadColorText(text, reader);
    return {color.r, color.g, color.b, color.a};
}

// Cuts the text at semicolons and each part at its colon; a part without a colon stands at time 0.
// "0: 0 0 0; 0.5: 0 0 90" gives two keys and a length of 0.5. A semicolon after the last key is
// allowed, as only blanks follow it.
void AnimationKeys::ReadFrom(std::string_view text, FieldReader& reader) {
    auto keys = std::make_shared<std::vector<Key>>();
    while (!TrimBlanks(text).empty()) {
        std::string_view part = text.substr(0, text.find(';'));
        text.remove_prefix(std::min(part.size() + 1, text.size()));
        std::size_t colon = part.find(':');
        float time = 0;
        if (colon != std::string_view::npos) {
            std::optional<float> number = ParseNumber<float>(part.substr(0, colon));
            if (!number || *number < 0) reader.FailValue(part.substr(0, colon), "a time");
            time = *number;
            part.remove_prefix(colon + 1);
        }
        // Times must rise strictly, because At divides by the distance between neighbouring keys.
        if (!keys->empty() && time <= keys->back().time) reader.Fail("The keys must stand in order of time");
        keys->push_back({time, ReadKeyValue(part, reader)});
    }
    // Keys that were read hold at least one entry; Length and At count on that when they take the
    // last or first one.
    if (keys->empty()) reader.Fail("There are no keys");
    _keys = std::move(keys);
}

// Needs keys, so ask IsEmpty first. Before the first key its value holds, and after the last key
// that one's.
Vector4 AnimationKeys::At(float time, KeyEase ease) const {
    const std::vector<Key>& keys = *_keys;
    auto next = std::find_if(keys.begin(), keys.end(), [time](const Key& key) { return key.time > time; });
    if (next == keys.begin()) return keys.front().value;
    auto last = next - 1;
    if (next == keys.end() || ease == KeyEase::Step) return last->value;
    float share = (time - last->time) / (next->time - last->time);
    // With the keys 0: 0 and 0.5: 90, time 0.125 is a share of 0.25. Smoothing makes it 0.0625 *
    // 2.5 = 0.156, so the value is about 14 and not 22.5.
    if (ease == KeyEase::Smooth) share = share * share * (3 - 2 * share);
    return last->value + (next->value - last->value) * share;
}

const AnimationKeys& AnimationTrack::Of(Animated property) const {
    switch (property) {
        case Animated::Position:
            return position;
        case Animated::Rotation:
            return rotation;
        case Animated::Scale:
            return scale;
        case Animated::Alpha:
            return alpha;
        case Animated::Color:
            return color;
        case Animated::Size:
            return size;
        case Animated::Fill:
            break;
    }
    return fill;
}

bool AnimatorCondition::Holds(float current) const {
    switch (test) {
        case Test::Equal:
            return current == value;
        case Test::Unequal:
            return current != value;
        case Test::Above:
            return current > value;
        case Test::Below:
            break;
    }
    return current < value;
}

AnimatorCondition AnimatorCondition::Parse(std::string_view text) {
    AnimatorCondition condition;
    std::size_t sign = text.find_first_of("=<>");
    if (sign == std::string_view::npos) {
        // The value stays 0 in this branch: "Selected" asks for anything but 0, "!Selected" for 0
        // itself.
        bool isNegated = text.starts_with('!');
        condition.test = isNegated ? Test::Equal : Test::Unequal;
        condition.parameter = TrimBlanks(text.substr(isNegated ? 1 : 0));
    } else {
        std::optional<float> number = ParseNumber<float>(text.substr(sign + 1));
        if (!number) throw ArgumentError("\"" + std::string(text) + "\" compares with something that is no number");
        condition.test = text[sign] == '=' ? Test::Equal : text[sign] == '>' ? Test::Above : Test::Below;
        condition.parameter = TrimBlanks(text.substr(0, sign));
        condition.value = *number;
    }
    if (condition.parameter.IsEmpty()) throw ArgumentError("A condition names a parameter, such as Selected");
    return condition;
}

// A length that is set wins, even over later keys. Otherwise the last key or call decides: keys up
// to 0.4 and a call at 0.6 give 0.6. A state with only single values and no calls has length 0.
float AnimatorState::Length() const {
    if (length > 0) return length;
    float longest = 0;
    for (const AnimationTrack& track : tracks) {
        for (Animated property : EveryAnimated) longest = std::max(longest, track.Of(property).Length());
        longest = std::max(longest, track.value.Length());
    }
    for (const AnimationCall& call : calls) longest = std::max(longest, call.at);
    return longest;
}

void AnimationTrack::Describe(Type<AnimationTrack>& type) {
    type.Fields<&AnimationTrack::object, &AnimationTrack::position, &AnimationTrack::rotation, &AnimationTrack::scale,
                &AnimationTrack::alpha, &AnimationTrack::color, &AnimationTrack::size, &AnimationTrack::fill,
                &AnimationTrack::ease, &AnimationTrack::operation, &AnimationTrack::value>();
}

void AnimationCall::Describe(Type<AnimationCall>& type) {
    type.Fields<&AnimationCall::at, &AnimationCall::operation>();
}

void AnimatorState::Describe(Type<AnimatorState>& type) {
    type.Fields<&AnimatorState::name, &AnimatorState::when, &AnimatorState::blend, &AnimatorState::length,
                &AnimatorState::speed, &AnimatorState::loops, &AnimatorState::follows>();
    type.Field<&AnimatorState::tracks>("Track");
    type.Field<&AnimatorState::calls>("Call");
}

void AnimatorLayer::Describe(Type<AnimatorLayer>& type) {
    type.Field<&AnimatorLayer::states>("State");
}

}  // namespace Kite
