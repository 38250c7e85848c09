#pragma once

#include "core/ITutorialProgress.h"
#include "core/Initializable.h"
#include "data/GameServerInterfaces.h"
#include "data/profile/PlayerProfile.h"

namespace Corvane::Falvora {

/// The last step of the start: whoever owns a single aircraft finds it equipped.
class StartProfileFixer : public Tracked, public Initializable {
public:
    void Init(PlayerProfile& profile, IProfileManager& profileManager, ITutorialProgress* tutorial);
    void Initialize() override;

private:
    void OnInitializedDone() { SetInitialized(); }
    void Equip(const Aircraft& aircraft);
    void OnItemUpdated(const std::shared_ptr<RawProfileItemData>& item);

    PlayerProfile* _profile = nullptr;
    IProfileManager* _profileManager = nullptr;
    ITutorialProgress* _tutorial = nullptr;
};

}  // namespace Corvane::Falvora
