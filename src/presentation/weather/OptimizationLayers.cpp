/*
 * Gives the cameras present at the start a cull distance for each layer, scaled by the view
 * distance setting; a later change of the setting isn't followed here.
 */
#include "presentation/weather/OptimizationLayers.h"

#include "core/settings/GraphicSettings.h"
#include "engine/base/Log.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Graphics.h"

namespace Corvane::Falvora::Effects {

void OptimizationLayers::OnStart() {
    const float share = float(GraphicSettings::GetSettingValue(GraphicSettingsType::ViewDistance)) / 100;
    decltype(Camera::cullDistances) distances;
    // Layers that aren't listed get no practical limit from this table.
    distances.fill(std::numeric_limits<float>::max());
    for (const LayerDistance& layer : Layers) {
        const int index = Kite::Layers::Find(layer.LayerName);
        if (index < 0) {
            Log::Warning("[OptimizationLayers] Layer name: " + layer.LayerName +
                         " is not found. Index: " + std::to_string(index));
            continue;
        }
        // At a setting of 50 a Distance of 2000 becomes 1000.
        distances[std::size_t(index)] = share * layer.Distance;
    }
    for (Camera* camera : Graphics::Of(GetWorld()).Cameras()) camera->cullDistances = distances;
}

}  // namespace Corvane::Falvora::Effects
