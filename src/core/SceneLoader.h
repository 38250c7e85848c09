#pragma once

#include <string>

#include "core/Namespaces.h"

namespace Corvane::Falvora {

/// Switches from one scene to the next behind the loading overlay. Each call returns at once. A scene that doesn't
/// exist is an error in the log and changes nothing.
class SceneLoader : public Component {
public:
    static constexpr const char* MENU_SCENE_NAME = "MainMenu";

    void LoadMenu();
    void LoadMap(const std::string& sceneName);
    void LoadTestMap(const std::string& sceneName);

    /// 0 to 1: up to a quarter while the old scene goes, 1 only when the new one stands.
    float LoadingProgress() const { return _loadingProgress; }
    /// Of the last scene that was loaded here, without folders; empty before the first.
    const std::string& CurrentSceneName() const { return _currentSceneName; }

private:
    Routine Load(std::string folder, std::string sceneName);

    std::string _currentSceneName;
    float _loadingProgress = 0;
};

}  // namespace Corvane::Falvora
