#pragma once

#include "data/IStaticDataAccessor.h"
#include "data/StaticGameConfig.h"
#include "engine/ui/Image.h"
#include "ui/framework/PictureList.h"

namespace Corvane::Falvora::UI {

struct HolidayImage {
    static void Describe(Type<HolidayImage>& type) { type.Fields<&HolidayImage::Picture, &HolidayImage::Holiday>(); }

    PictureList Picture;  // one, which is not drawn before its day
    Holidays Holiday = Holidays::None;
};

/// Gives the image on its object the picture of the holiday that the server announces, if it has one.
class HolidayPictureSwap : public Component {
public:
    static void Describe(Type<HolidayPictureSwap>& type) { type.Fields<&HolidayPictureSwap::_images>(); }
    void Init(IStaticDataAccessor& staticServer);

    /// None if it has none.
    SpriteRef GetPicture(Holidays holiday) const;

private:
    std::vector<HolidayImage> _images;
};

}  // namespace Corvane::Falvora::UI
