#pragma once

#include "battle/BattleUnitsHolder.h"
#include "ui/framework/UiPanelBehaviour.h"

namespace Corvane::Falvora::UI {

class UiCustomElement;

/// The warnings of the aircraft's computer, in writing. One that goes on keeps its line instead of getting another.
class MessagePanel : public UiPanelBehaviour {
public:
    using Base = UiPanelBehaviour;
    static constexpr float MESSAGE_ORDINARY_FONT_SIZE = 30;
    static constexpr float MESSAGE_WARNING_FONT_SIZE = 55;
    static constexpr float BLINK_TIME = 0.5f;  // seconds

    static void Describe(Type<MessagePanel>& type);
    void Init(BattleUnitsHolder& unitsHolder) { _unitsHolder = &unitsHolder; }

    /// What the computer says meanwhile is dropped.
    void SetCommandsActive(bool active) { _commandsEnabled = active; }
    /// For so many seconds; a warning is large and blinks. A line that holds these words already only stays longer.
    void CreateMessage(const std::string& message, float time, bool isWarning) {
        ShowLine(message, time, isWarning ? Urgency::Warning : Urgency::Ordinary);
    }

    void OnStart() override;
    void OnFrame() override;

private:
    enum class Urgency { Missile, Warning, Ordinary };  // from the top to the bottom
    struct Message {
        Ref<Text> text;
        float lifeTime;
        Urgency urgency;
    };

    void OnPlayerUpdated(Unit* prev, Unit& current);
    void Unsubscribe();
    void OnComputerCommand(ComputerCommandType command);
    void OnPlayerDead(Unit&);
    void ShowLine(const std::string& message, float time, Urgency urgency);

    Ref<Text> _label;
    Ref<UiCustomElement> _customElement;
    BattleUnitsHolder* _unitsHolder = nullptr;
    Ref<Unit> _currentUnit;
    std::vector<Message> _messages;                              // as they stand, the older ones above their like
    Dictionary<ComputerCommandType, std::string> _commandTexts;  // commands come in every frame
    bool _commandsEnabled = true;
    float _currentTime = 0;  // of the last blink
};

}  // namespace Corvane::Falvora::UI
