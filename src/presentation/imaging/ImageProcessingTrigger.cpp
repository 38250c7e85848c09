/*
 * Blends the picture's 3D colour table between the scene's and a zone's own when the local player
 * crosses a trigger. Enter and exit events go to Turn, which only sets the direction and the
 * clock; OnFrame advances the clock and has Blend3Dlut start a routine when the mix is out of
 * date. The routine spreads the work over several frames and then hands the result to the shaders.
 * Without the tex that OnStart makes, Turn and Blend3Dlut do nothing.
 */
#include "presentation/imaging/ImageProcessingTrigger.h"

#include "core/scene/GameLayers.h"
#include "engine/base/Log.h"
#include "engine/graphics/MeshRenderer.h"
#include "engine/graphics/ShaderGlobals.h"
#include "engine/physics/Collider.h"
#include "presentation/imaging/ImageProcessingManager.h"

namespace Corvane::Falvora::Effects::ImageProcessing {

void ImageProcessingTrigger::Describe(Type<ImageProcessingTrigger>& type) {
    using Self = ImageProcessingTrigger;
    type.Fields<&Self::_triggerType, &Self::Duration, &Self::Lut3DTexture, &Self::Lut3DTextureSource>();
}

void ImageProcessingTrigger::OnCreate() {
    constexpr int ZoneLayer = 4;
    if (auto* shape = Get<MeshRenderer>()) Object().DestroyComponent(*shape);
    Object().SetLayer(ZoneLayer);
}

void ImageProcessingTrigger::OnStart() {
    currentTime = Duration;
    if (const auto* manager = ImageProcessingManager::Instance.Get()) Lut3DTextureSource = manager->Lut3DTexture;
    if (!Lut3DTextureSource) {
        Log::Error("Can't Find Main ImageProcessing LUT");
        return SetEnabled(false);
    }
    if (!CheckZoneTable()) return;
    // Blend uses one index for all three tables, so they must be of one size. Returning here
    // leaves tex empty, which keeps the zone inert.
    if (Lut3DTexture->Size() != Lut3DTextureSource->Size())
        return Log::Error("The colour table of " + Object().Name() + " is not as large as the scene's");
    tex = std::make_shared<Texture3D>(Lut3DTexture->Size());
    skipFirstBlend = _triggerType == ImageProcessingTriggerType::BlendOnExit;
}

bool ImageProcessingTrigger::CheckZoneTable() const {
    if (!Lut3DTexture) Log::Error("Add LUT Texture to Trigger " + Object().Name());
    return Lut3DTexture != nullptr;
}

void ImageProcessingTrigger::OnTriggerEnter(Collider& other) {
    if (!CheckZoneTable() || std::exchange(skipFirstBlend, false)) return;
    if (other.Object().Layer() != GameLayers::LocalPlayer) return;
    _visitor = &other;
    _isInside = true;
    Turn(true);
}

void ImageProcessingTrigger::OnTriggerExit(Collider& other) {
    if (!CheckZoneTable() || other.Object().Layer() != GameLayers::LocalPlayer) return;
    _isInside = false;
    Turn(false);
}

/// In the middle of a blend it goes back from the present mix.
void ImageProcessingTrigger::Turn(bool isInside) {
    const bool leadsToZone = isInside == (_triggerType == ImageProcessingTriggerType::BlendOnEnter);
    if (!tex || leadsToZone == _leadsToZone) return;  // an aircraft crosses with each of its colliders
    _leadsToZone = leadsToZone;
    // Mirrors the clock so that the share doesn't jump. With Duration 2 and 0.5 s gone towards the
    // zone the share is 0.25; the clock becomes 1.5, and 1 - 0.75 is 0.25 again.
    currentTime = Duration - currentTime;
    _isMixOld = true;
}

void ImageProcessingTrigger::OnFrame() {
    if (_isInside && !_visitor) {  // shot down in here
        _isInside = false;
        // A BlendOnExit zone is left out, since Turn(false) would lead it to the zone's table.
        if (_triggerType == ImageProcessingTriggerType::BlendOnEnter) Turn(false);
    }
    if (currentTime < Duration) {
        currentTime += Time::Delta();
        _isMixOld = true;
    }
    if (_isMixOld) Blend3Dlut();
}

void ImageProcessingTrigger::Blend3Dlut() {
    // While a routine runs, _isMixOld stays set, so OnFrame asks again until a new one can start
    // from the current clock.
    if (!tex || std::exchange(_isBlending, true)) return;
    _isMixOld = false;
    StartRoutine(Blend());
}

Routine ImageProcessingTrigger::Blend() {
    constexpr std::size_t Slice = 2048;
    const std::vector<Color>&main = Lut3DTextureSource->Pixels(), &zone = Lut3DTexture->Pixels();
    std::vector<Color>& mix = tex->Pixels();
    // A Duration of 0 counts as finished and is not divided by. The clamp below catches a clock
    // that overran: 2.1 of 2 is mirrored to -0.1.
    const float t = currentTime < Duration ? currentTime / Duration : 1;
    const float share = Clamp01(_leadsToZone ? t : 1 - t);  // one for all slices, or the table would have a seam
    for (std::size_t i = 0; i < mix.size(); ++i) {
        mix[i] = Lerp(main[i], zone[i], share);
        if (i > 0 && i % Slice == 0) co_await NextFrame();
    }
    co_await NextFrame();
    tex->Changed();
    ShaderGlobals::SetTexture3D("_lut3D", tex);
    _isBlending = false;
}

}  // namespace Corvane::Falvora::Effects::ImageProcessing
