#pragma once

#include "data/profile/PlayerProfile.h"
#include "presentation/hangar/HangarController.h"
#include "ui/framework/ShopViewSettings.h"
#include "ui/framework/widgets/UiItemsList.h"

namespace Corvane::Falvora::UI {

/// The card of one skin, pale while the player doesn't own it. One card stands for no skin.
class PlaneSkinItem : public UiInteractiveItem<std::shared_ptr<Cosmetic>> {
public:
    using Base = UiInteractiveItem<std::shared_ptr<Cosmetic>>;
    static void Describe(Type<PlaneSkinItem>& type);
    void Init(ShopViewSettings& viewSettings, HangarController& hangar, PlayerProfile& profile);

    void Setup(const std::shared_ptr<Cosmetic>& content) override;

    void OnValidate() override;
    void OnFrame() override;

private:
    Ref<Animator> _animator;
    Ref<Image> _icon;
    Ref<Text> _name;
    Ref<CanvasGroup> _canvasGroup;
    SpriteRef _noSkinSprite;
    ShopViewSettings* _viewSettings = nullptr;
    HangarController* _hangar = nullptr;
    PlayerProfile* _profile = nullptr;
};

}  // namespace Corvane::Falvora::UI
