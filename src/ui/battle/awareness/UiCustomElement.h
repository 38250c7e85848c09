#pragma once

#include <vector>

#include "battle/BattleViewSettings.h"

namespace Corvane::Falvora::UI {

namespace UiCustomElementMethods {
/// Each keeps its own opacity, times that of the colour.
void ToColor(const std::vector<Ref<Graphic>>& graphics, const Color& color);
void ToColor(const std::vector<Ref<MeshRenderer>>& renderers, const Color& color);
}  // namespace UiCustomElementMethods

/// Paints a part of the battle display in the colours that the player has chosen.
class UiCustomElement : public Component {
public:
    static void Describe(Type<UiCustomElement>& type);
    /// Throws ArgumentOutOfRangeError if there are no such colours.
    void Init(BattleViewSettings& viewSettings);

    const UiCustomElementColorPreset& Preset() const { return *_preset; }
    void SetColor(const Color& main, const Color& additional, const Color& danger);
    void SetMainColor(const Color& color) { UiCustomElementMethods::ToColor(_uiElements, color); }
    void SetAdditionalColor(const Color& color) { UiCustomElementMethods::ToColor(_uiAdditionalElements, color); }
    void SetDangerColor(const Color& color) { UiCustomElementMethods::ToColor(_uiDangerElements, color); }

    void OnValidate() override;

private:
    std::vector<Ref<Graphic>> _uiElements;  // by default all that it holds
    std::vector<Ref<Graphic>> _uiAdditionalElements, _uiDangerElements;
    const UiCustomElementColorPreset* _preset = nullptr;  // of the settings, which live as long as the battle
};

/// The same for bodies that are part of the display.
class UiCustomElementAsMaterial : public Component {
public:
    static void Describe(Type<UiCustomElementAsMaterial>& type);
    /// Throws ArgumentOutOfRangeError if there are no such colours.
    void Init(BattleViewSettings& viewSettings);

    void OnValidate() override;

private:
    std::vector<Ref<MeshRenderer>> _uiElementRenderer;  // by default all that it holds
};

}  // namespace Corvane::Falvora::UI
