#include "ui/hangar/cosmetics/PlaneSkinItem.h"

#include "engine/anim/Animator.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/hangar/cosmetics/Wardrobe.h"

namespace Corvane::Falvora::UI {

static const NameId Selected("Selected");
static constexpr float NotOwnedAlpha = 0.5f;

void PlaneSkinItem::Describe(Type<PlaneSkinItem>& type) {
    using Self = PlaneSkinItem;
    type.Fields<&Self::_animator, &Self::_icon, &Self::_name, &Self::_canvasGroup, &Self::_noSkinSprite>();
}

void PlaneSkinItem::Init(ShopViewSettings& viewSettings, HangarController& hangar, PlayerProfile& profile) {
    _viewSettings = &viewSettings;
    _hangar = &hangar;
    _profile = &profile;
}

void PlaneSkinItem::OnValidate() {
    if (!_animator) _animator = Get<Animator>();
    if (!_canvasGroup) _canvasGroup = Get<CanvasGroup>();
}

void PlaneSkinItem::Setup(const std::shared_ptr<Cosmetic>& content) {
    Base::Setup(content);
    Object().SetActive(true);
    const auto& aircraft = _hangar->SelectedAircraft;
    if (!content || !aircraft) {
        _icon->SetSprite(_noSkinSprite);
        return _name->SetTerm("UIFactoryPaint");
    }
    Object().SetName(content->GetSkinId(*aircraft));
    _icon->SetSprite(content->GetIcon(*aircraft, *_viewSettings));
    _name->SetText(content->GetLocalizedName(*aircraft));
    _canvasGroup->SetAlpha(Wardrobe::FindOwned(*_profile, content->Key()) ? 1 : NotOwnedAlpha);
}

void PlaneSkinItem::OnFrame() {
    const auto& aircraft = _hangar->SelectedAircraft;
    if (aircraft) _animator->SetBool(Selected, Wardrobe::ShownIn(*aircraft, _hangar->SelectedSlotId) == Content);
}

}  // namespace Corvane::Falvora::UI
