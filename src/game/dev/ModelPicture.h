#pragma once

#include <memory>
#include <string>

#include "game/GameWorld.h"

namespace Corvane::Falvora {

/// A model alone before the camera, for its picture in the shop: from ahead, in daylight, with nothing behind it.
class ModelPicture {
public:
    /// Throws if there is no such model.
    ModelPicture(GameWorld& game, const std::string& model);
    ~ModelPicture();

    /// What lies behind shines through nowhere: taken before black and before white, half as large as the screen.
    void SetBackground(const Color& color);
    static std::unique_ptr<Texture> CutOut(const Texture& onBlack, const Texture& onWhite);

private:
    Ref<SceneObject> _model, _camera;
};

}  // namespace Corvane::Falvora
