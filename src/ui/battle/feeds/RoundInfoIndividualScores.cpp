/*
 * Rewrites the two score labels when an event may have changed the standings, not in each frame.
 * Init only stores its arguments and has to run before OnStart, which subscribes one handler to
 * the room and battle events and fills the labels a first time. ResetupPlayerScores looks for the
 * leader, and SetColors then paints the right side by whether that is the player.
 */
#include "ui/battle/feeds/RoundInfoIndividualScores.h"

#include "data/profile/PlayerProfile.h"
#include "engine/base/Text.h"
#include "engine/keeping/Localization.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/TextMarkup.h"

namespace Corvane::Falvora::UI {

void RoundInfoIndividualScores::Describe(Type<RoundInfoIndividualScores>& type) {
    using Self = RoundInfoIndividualScores;
    type.Fields<&Self::_leftLabel, &Self::_rightLabel, &Self::_leftLabelBackground, &Self::_rightLabelBackground,
                &Self::_friendlyBackColor, &Self::_enemyBackColor, &Self::_friendlyLabelColor,
                &Self::_enemyLabelColor>();
}

void RoundInfoIndividualScores::Init(RoomManager& roomManager, BattleEventsCenter& battleEvents,
                                     PlayerProfile& profile) {
    _roomManager = &roomManager;
    _battleEvents = &battleEvents;
    _profile = &profile;
}

void RoundInfoIndividualScores::OnStart() {
    // It takes arguments of whatever kind and ignores them, so events with different signatures
    // can share it.
    auto refresh = [this](const auto&...) { ResetupPlayerScores(); };
    _roomManager->OnBattleStart.Subscribe(this, refresh);
    _roomManager->OnBattleFinished.Subscribe(this, refresh);
    _roomManager->OnPlayerJoin.Subscribe(this, refresh);  // he may have been here before
    _roomManager->OnPlayerLeft.Subscribe(this, refresh);
    _battleEvents->OnPlayerEvent.Subscribe(this, refresh);
    ResetupPlayerScores();
}

void RoundInfoIndividualScores::ResetupPlayerScores() {
    const auto player = _roomManager->TryGetPlayer(_profile->Id());
    // As long as the room doesn't know the player, the labels keep what they showed.
    if (!player) return;
    auto leader = player;
    for (auto& rival : _roomManager->AllProfiles()) {
        if (!_roomManager->OnlinePlayersIDs().contains(rival->Id())) continue;  // his points win nothing any more
        // The search starts with the player and only a higher score replaces him, so at 300 to 300
        // he still counts as the leader. Of two rivals level at the top, the first in the list is
        // taken.
        if (_roomManager->GetPlayerScore(*rival) > _roomManager->GetPlayerScore(*leader)) leader = rival;
    }

    const bool isPlayerLeading = leader == player;
    // While he leads, the left label gives up his score for the phrase, and the right one shows
    // it, as he is the leader there.
    _leftLabel->SetText(isPlayerLeading ? Translate("GameModes/YouLeadDM") : ScoreLine(*player));
    _rightLabel->SetText(ScoreLine(*leader));
    SetColors(isPlayerLeading);
}

std::string RoundInfoIndividualScores::ScoreLine(const BattleProfile& participant) const {
    return FormatText("{0}: {1}", EscapeMarks(participant.Name()), _roomManager->GetPlayerScore(participant));
}

void RoundInfoIndividualScores::SetColors(bool isPlayerLeading) {
    _leftLabel->SetColor(_friendlyLabelColor);
    _leftLabelBackground->SetColor(_friendlyBackColor);
    _rightLabel->SetColor(isPlayerLeading ? _friendlyLabelColor : _enemyLabelColor);
    _rightLabelBackground->SetColor(isPlayerLeading ? _friendlyBackColor : _enemyBackColor);
}

}  // namespace Corvane::Falvora::UI
