#pragma once

#include <string>

#include "core/Namespaces.h"
#include "core/SceneLoader.h"
#include "core/settings/WebPages.h"
#include "engine/input/Input.h"
#include "engine/scene/World.h"

namespace Corvane::Falvora::Utilities {
inline namespace Extensions {

namespace GlobalExtensions {

inline bool IsMenuScene() {
    return World::Current().scenes->Active().Name() == SceneLoader::MENU_SCENE_NAME;
}
inline void Quit() {
    World::Current().application.Quit();
}

/// The store's page of the app through which players sign in.
inline void ShowInstallGooglePlayGamesPage() {
    WebPages::Open(&WebPages::GameServices);
}

}  // namespace GlobalExtensions

namespace ControlExtensions {

inline const std::vector<Touch>& Touches() {
    return Input::Current().Touches();
}

}  // namespace ControlExtensions

namespace SceneObjectExtensions {

/// The names from the root down to the object: "Hangar.Aircraft.Wing".
inline std::string GetHierarchyName(const SceneObject& object) {
    return object.Parent() ? GetHierarchyName(*object.Parent()) + "." + object.Name() : object.Name();
}

}  // namespace SceneObjectExtensions

}  // namespace Extensions
}  // namespace Corvane::Falvora::Utilities
