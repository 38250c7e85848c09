#pragma once

// Everything that a screen is made of.

#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Control.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"
#include "engine/ui/PanelTween.h"
#include "engine/ui/Rect.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "engine/ui/TextField.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/UserInterface.h"

namespace Kite {

/// Lets templates name the widgets, and the colours and lengths of the style file.
void AddWidgetTypes();

}  // namespace Kite
