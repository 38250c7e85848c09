#pragma once

#include "battle/BattleUnitsHolder.h"
#include "battle/TargetsManager.h"
#include "data/rooms/RoomManager.h"

namespace Corvane::Falvora::UI {

class UiCustomElement;

/// In a battle of teams: how far each is on its way to the winning score, and a small aircraft for each that it has in
/// the air.
class RoundInfoTeamScores : public Component {
public:
    static void Describe(Type<RoundInfoTeamScores>& type);
    void Init(BattleUnitsHolder& unitsHolder, RoomManager& roomManager, TargetsManager& targetsManager,
              PlayerProfile& profile);

    /// Only while the player has an aircraft himself.
    void GeneratePlayersList();

    void OnFrame() override;

private:
    struct RoundInfoTarget {
        Ref<Image> Icon;
        Ref<Units::Target> Target;
    };
    using TargetIcons = std::vector<RoundInfoTarget>;

    void UpdateScores();
    void ShowScore(int score, Text& text, Slider& slider) const;
    void ListAircraft(const Target& playerTarget, const TargetsManager::TargetList& targets, const Target* exception,
                      TargetIcons& icons, Rect& container);
    Image& AddTarget(const Target& playerTarget, const Target& target, Rect& container);
    static void DeleteObjects(TargetIcons& icons, size_t from);

    Ref<Text> _allyScoreText, _enemyScoreText;
    Ref<Slider> _allySlider, _enemySlider;
    Ref<Image> _playerIcon;
    Ref<UiCustomElement> _customElement;
    Ref<Rect> _allyRectTransform, _enemyRectTransform;
    float _sliderMin = 0.15f;  // so that the first points can be seen

    BattleUnitsHolder* _unitsHolder = nullptr;
    RoomManager* _roomManager = nullptr;
    TargetsManager* _targetsManager = nullptr;
    PlayerProfile* _profile = nullptr;
    TargetIcons _allyPlayers, _enemyPlayers;
    float _updateTime = 0;
};

}  // namespace Corvane::Falvora::UI
