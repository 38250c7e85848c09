/*
 * Shows the computer commands of the player's current aircraft as lines that live for some
 * seconds. OnStart prepares the texts and listens for a change of unit, and each change moves the
 * subscriptions to the new one. Commands and direct messages both end in ShowLine, which prolongs
 * a line or adds one; OnFrame then ages, removes and blinks them. The order of _messages has to
 * match that of the text objects, since ShowLine places a new object by its neighbour in the list.
 */
#include "ui/battle/feeds/MessagePanel.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/keeping/Localization.h"
#include "engine/scene/World.h"
#include "engine/ui/Text.h"
#include "ui/battle/awareness/UiCustomElement.h"
#include "units/aircraft/AeroplaneComputerCommands.h"

namespace Corvane::Falvora::UI {

static constexpr float CommandTime = 5, MissileCommandTime = 1;  // seconds
static constexpr float LineHeight = 1.3f;                        // in font sizes; Arabic letters need it

void MessagePanel::Describe(Type<MessagePanel>& type) {
    type.Fields<&MessagePanel::_label, &MessagePanel::_customElement>();
}

void MessagePanel::OnStart() {
    // The label is only the pattern that ShowLine copies, so it stays hidden and each copy is
    // switched on by itself.
    _label->Object().SetActive(false);
    for (ComputerCommandType command : EnumValues<ComputerCommandType>()) {
        // Commands from RETURNTOBATTLE on get no text here; if one reaches OnComputerCommand it is
        // logged as an error and shows nothing.
        if (command < ComputerCommandType::RETURNTOBATTLE)
            _commandTexts.Add(command, Translate(ComputerCommandsMethords::AsLocalizeString(command)));
    }
    _unitsHolder->OnPlayerUpdated.Subscribe(this, &MessagePanel::OnPlayerUpdated);
    // A player who is already there when the panel starts is taken up by hand, without waiting for
    // the next change.
    if (Unit* player = _unitsHolder->Player()) OnPlayerUpdated(nullptr, *player);
}

void MessagePanel::OnPlayerUpdated(Unit*, Unit& current) {
    // This has to come before _currentUnit is replaced, or the former unit would go on reporting
    // to the panel.
    Unsubscribe();
    _currentUnit = &current;
    current.EventsManager().OnComputerCommand.Subscribe(this, &MessagePanel::OnComputerCommand);
    current.EventsManager().OnDie.Subscribe(this, &MessagePanel::OnPlayerDead);
}

void MessagePanel::Unsubscribe() {
    if (!_currentUnit) return;
    _currentUnit->EventsManager().OnComputerCommand.Unsubscribe(this, &MessagePanel::OnComputerCommand);
    _currentUnit->EventsManager().OnDie.Unsubscribe(this, &MessagePanel::OnPlayerDead);
}

void MessagePanel::OnComputerCommand(ComputerCommandType command) {
    if (!_commandsEnabled) return;
    const std::string* text = _commandTexts.Find(command);
    if (!text) return Log::Error("Unexpected command type: command");
    // A repeated command renews its line, so the missile line goes about one second after the last
    // call, the others after five.
    if (command == ComputerCommandType::MISSILE) return ShowLine(*text, MissileCommandTime, Urgency::Missile);
    CreateMessage(*text, CommandTime, command == ComputerCommandType::PULL_UP);
}

void MessagePanel::ShowLine(const std::string& message, float time, Urgency urgency) {
    for (Message& shown : _messages) {
        // A part of a line is enough: "FUEL" would prolong a line that says "LOW FUEL". The time
        // is set, not added, and the line keeps its old size, colour and urgency.
        if (shown.text->GetText().find(message) == std::string::npos) continue;
        shown.lifeTime = time;
        return;
    }

    auto& text = GetWorld().Instantiate<Text>(_label->Object(), {.parent = &Object()});
    text.SetText(message);
    text.SetFontSize(urgency == Urgency::Warning ? MESSAGE_WARNING_FONT_SIZE : MESSAGE_ORDINARY_FONT_SIZE);
    text.GetRect().SetSize(1, text.FontSize() * LineHeight);
    const UiCustomElementColorPreset& preset = _customElement->Preset();
    text.SetColor(urgency == Urgency::Ordinary ? preset.AdditionalColor : preset.DangerColor);
    text.Object().SetActive(true);

    // Finds the first line of lesser urgency. With Missile, Ordinary, Ordinary on show, a Warning
    // goes in at index 1, above both ordinary ones. The neighbour's sibling index must be read
    // before the insertion, which invalidates the iterator.
    const auto next = std::ranges::upper_bound(_messages, urgency, {}, &Message::urgency);
    if (next != _messages.end()) text.Object().SetSiblingIndex(next->text->Object().SiblingIndex());
    _messages.insert(next, {&text, time, urgency});
}

void MessagePanel::OnFrame() {
    // The objects go first, as the list entries hold the references to them. Ageing comes after
    // the removal, so a line that runs out now is still there until the next frame and can be
    // renewed before it.
    for (Message& message : _messages)
        if (message.lifeTime <= 0) message.text->Object().Destroy();
    std::erase_if(_messages, [](const Message& message) { return message.lifeTime <= 0; });
    for (Message& message : _messages) message.lifeTime -= Time::Delta();

    if (Time::Now() <= _currentTime + BLINK_TIME) return;
    _currentTime = Time::Now();
    for (Message& message : _messages)
        if (message.urgency == Urgency::Warning) message.text->SetEnabled(!message.text->IsEnabled());
}

/// A wreck has nothing more to say.
void MessagePanel::OnPlayerDead(Unit&) {
    Unsubscribe();
    for (Message& message : _messages) message.text->Object().Destroy();
    _messages.clear();
}

}  // namespace Corvane::Falvora::UI
