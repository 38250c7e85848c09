#include "engine/ui/Widgets.h"

#include "engine/scene/Template.h"

namespace Kite {

void AddWidgetTypes() {
    KnownTypes::Add<Rect, Canvas, CanvasGroup, Mask, Image, RawImage, CircleGraphic, LineGraphic, Text>();
    KnownTypes::Add<HorizontalLayout, VerticalLayout, GridLayout, LayoutItem, ContentSize, FullWidth>();
    KnownTypes::Add<Button, Toggle, ToggleGroup, Slider, ScrollView, TextField, PanelTween>();
    UiStyle::OfferNames();
}

}  // namespace Kite
