/*
 * Replaces the image's sprite once, at Init; without a config or a matching picture the image
 * keeps its own.
 */
#include "ui/menu/rewards/HolidayPictureSwap.h"

#include <algorithm>

namespace Corvane::Falvora::UI {

void HolidayPictureSwap::Init(IStaticDataAccessor& staticServer) {
    const StaticGameConfig* config = staticServer.GameConfig();
    if (!config) return;
    if (SpriteRef picture = GetPicture(config->Server.Holiday)) Get<Image>()->SetSprite(std::move(picture));
}

SpriteRef HolidayPictureSwap::GetPicture(Holidays holiday) const {
    // If a holiday is listed twice, the first entry counts.
    auto found = std::ranges::find(_images, holiday, &HolidayImage::Holiday);
    return found == _images.end() ? nullptr : found->Picture.At(0);
}

}  // namespace Corvane::Falvora::UI
