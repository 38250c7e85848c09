#pragma once

#include <memory>

#include "core/Namespaces.h"
#include "engine/graphics/Texture3D.h"

namespace Corvane::Falvora::Effects::ImageProcessing {

enum class ImageProcessingTriggerType { BlendOnEnter, BlendOnExit };

/// A zone with a colour table of its own. When the player's aircraft crosses the trigger on this object, the picture's
/// colours pass over from the scene's table to this one, or back.
class ImageProcessingTrigger : public Component {
public:
    ImageProcessingTriggerType _triggerType = ImageProcessingTriggerType::BlendOnEnter;
    float Duration = 2;
    std::shared_ptr<Texture3D> Lut3DTexture;        // the zone's
    std::shared_ptr<Texture3D> Lut3DTextureSource;  // the scene's, where it has no manager

    /// Works out the present mix over the next frames, unless that is being done.
    void Blend3Dlut();

    void OnCreate() override;
    void OnStart() override;
    void OnFrame() override;
    void OnDisable() override { _isBlending = false; }
    void OnTriggerEnter(Collider& other) override;
    void OnTriggerExit(Collider& other) override;
    static void Describe(Type<ImageProcessingTrigger>& type);

private:
    bool CheckZoneTable() const;
    void Turn(bool isInside);
    Routine Blend();

    std::shared_ptr<Texture3D> tex;  // the mix; none while the zone can't work
    Ref<Collider> _visitor;
    float currentTime = 0;
    bool skipFirstBlend = false;
    bool _isInside = false, _leadsToZone = false;
    bool _isBlending = false, _isMixOld = false;
};

}  // namespace Corvane::Falvora::Effects::ImageProcessing
