#pragma once

#include "net/TaurelEntity.h"

namespace Corvane::Falvora::Services {

/// A replicated entity that is placed with the scene. Its id is authored, different for each in a scene, so that all
/// clients mean the same one.
class TaurelSceneEntity : public TaurelEntity {
public:
    using Base = TaurelEntity;
    static void Describe(Type<TaurelSceneEntity>& type);

    std::uint8_t SceneEnittyId() const { return _taurelSceneId; }

    void OnCreate() override;
    void OnDestroy() override;

private:
    std::uint8_t _taurelSceneId = 0;
};

}  // namespace Corvane::Falvora::Services
