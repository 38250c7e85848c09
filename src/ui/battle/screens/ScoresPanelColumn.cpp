#include "ui/battle/screens/ScoresPanelColumn.h"

#include <algorithm>

#include "core/extensions/NumberExtensions.h"
#include "core/scene/SceneObjectUtils.h"
#include "engine/ui/Text.h"
#include "ui/battle/screens/ScorePlayerRow.h"

namespace Corvane::Falvora::UI {

void ScoresPanelColumn::Describe(Type<ScoresPanelColumn>& type) {
    using Self = ScoresPanelColumn;
    type.Fields<&Self::_playerRowReference, &Self::_content, &Self::_header, &Self::_total>();
}

void ScoresPanelColumn::GeneratePlayers(std::vector<RoomManager::ProfileRef> profiles, int localPlayerId) {
    int total = 0;
    for (auto& profile : profiles) total = IntExtensions::SaturatedSum(total, _roomManager->GetPlayerScore(*profile));
    _total->SetText(std::to_string(total));

    std::erase_if(profiles, [&](auto& profile) { return !_roomManager->OnlinePlayersIDs().contains(profile->Id()); });
    std::ranges::stable_sort(profiles, std::greater(),
                             [&](auto& profile) { return _roomManager->GetPlayerScore(*profile); });

    _scorePlayer = SceneObjectUtils::SetElementList(int(profiles.size()), _content.Get(), _playerRowReference.Get());
    for (size_t i = 0; i < profiles.size(); ++i) {
        _scorePlayer[i]->Setup(profiles[i]);
        _scorePlayer[i]->Select(profiles[i]->Id() == localPlayerId);
    }
}

void ScoresPanelColumn::ShowAsIndividuals(const std::string& header) {
    _header->SetText(header);
    _total->Object().SetActive(false);
}

}  // namespace Corvane::Falvora::UI
