#include "ui/menu/ItemViewImage.h"

#include "engine/ui/Image.h"
#include "presentation/hangar/HangarController.h"
#include "presentation/hangar/ItemControl.h"

namespace Corvane::Falvora::UI {

void ItemViewImage::OnStart() {
    Get<RawImage>()->SetTexture(_hangar->ItemView().Picture());
}

void ItemViewImage::OnPointerDown(const PointerEvent&) {
    _hangar->ItemView().SetTouched(true);
}

void ItemViewImage::OnPointerUp(const PointerEvent&) {
    _hangar->ItemView().SetTouched(false);
}

}  // namespace Corvane::Falvora::UI
