#include "ui/battle/awareness/UiCustomElement.h"

#include "engine/graphics/MeshRenderer.h"
#include "engine/ui/Graphic.h"

namespace Corvane::Falvora::UI {

void UiCustomElementMethods::ToColor(const std::vector<Ref<Graphic>>& graphics, const Color& color) {
    for (auto& graphic : graphics)
        if (graphic) graphic->SetColor({color.r, color.g, color.b, graphic->Alpha() * color.a});
}

void UiCustomElementMethods::ToColor(const std::vector<Ref<MeshRenderer>>& renderers, const Color& color) {
    static const NameId TintColor{"_TintColor"};
    for (auto& renderer : renderers)
        if (renderer) renderer->OwnMaterial().values.Set(TintColor, color);
}

// ---- on the screen ----

void UiCustomElement::Describe(Type<UiCustomElement>& type) {
    using Self = UiCustomElement;
    type.Fields<&Self::_uiElements, &Self::_uiAdditionalElements, &Self::_uiDangerElements>();
}

void UiCustomElement::OnValidate() {
    if (!_uiElements.empty()) return;
    for (Graphic* graphic : Object().GetAllBelow<Graphic>(true)) _uiElements.push_back(graphic);
}

void UiCustomElement::Init(BattleViewSettings& viewSettings) {
    _preset = &viewSettings.ChosenHudPreset();
    SetColor(_preset->MainColor, _preset->AdditionalColor, _preset->DangerColor);
}

void UiCustomElement::SetColor(const Color& main, const Color& additional, const Color& danger) {
    SetMainColor(main);
    SetAdditionalColor(additional);
    SetDangerColor(danger);
}

// ---- bodies ----

void UiCustomElementAsMaterial::Describe(Type<UiCustomElementAsMaterial>& type) {
    type.Fields<&UiCustomElementAsMaterial::_uiElementRenderer>();
}

void UiCustomElementAsMaterial::OnValidate() {
    if (!_uiElementRenderer.empty()) return;
    for (MeshRenderer* renderer : Object().GetAllBelow<MeshRenderer>()) _uiElementRenderer.push_back(renderer);
}

void UiCustomElementAsMaterial::Init(BattleViewSettings& viewSettings) {
    UiCustomElementMethods::ToColor(_uiElementRenderer, viewSettings.ChosenHudPreset().MainColor);
}

}  // namespace Corvane::Falvora::UI
