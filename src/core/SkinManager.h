#pragma once

#include <deque>
#include <memory>
#include <string>
#include <unordered_map>

#include "core/ICoroutineRunner.h"
#include "engine/graphics/Material.h"

namespace Corvane::Falvora {

/// Loads the materials that aircraft wear, one at a time in the order in which they are asked for, and keeps them for
/// the rest of the run. Who still waits when a scene goes is forgotten with it.
class SkinManager : public Tracked {
public:
    using Skin = std::shared_ptr<const Material>;  // none if there is no such skin
    using SkinCallback = Callback<const Skin&>;

    explicit SkinManager(ICoroutineRunner& routines);

    void LoadSkin(const std::string& skinId, SkinCallback callback);

private:
    struct PlaneSkinRequest {
        std::string Skin;
        SkinCallback Callback;
    };

    void LoadNextSkin();
    Routine Load(std::string skinId);
    void OnSkinLoaded(const Skin& material);
    void OnSceneUnloaded(const std::string&);
    /// It has ended the load under way, perhaps one that the new scene itself has asked for.
    void OnSceneLoaded(const std::string&) { LoadNextSkin(); }

    std::unordered_map<std::string, Skin> _skinMaterials;
    std::deque<PlaneSkinRequest> _requestsQueue;
    ICoroutineRunner& _routines;
    RoutineHandle _loading;
};

}  // namespace Corvane::Falvora
