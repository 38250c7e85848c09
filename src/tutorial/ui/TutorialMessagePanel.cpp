#include "tutorial/ui/TutorialMessagePanel.h"

#include <algorithm>
#include <filesystem>

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/input/Input.h"
#include "engine/keeping/Localization.h"
#include "engine/scene/Time.h"
#include "engine/ui/Control.h"
#include "engine/ui/Image.h"
#include "engine/ui/PanelTween.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "ui/framework/UiStateManager.h"
#include "ui/menu/MainMenuHeaderPanel.h"

namespace Corvane::Falvora::Tutorial {

static const Vector2 MASK_SIZE_OFFSET{5, 5};
static constexpr std::string_view AIRCRAFT_PARAMETER = "aircraft", WEAPON_PARAMETER = "weapon";
static constexpr float REFERENCE_LENGTH_FOR_ANIMATION_DURATION = 100;

void TutorialMessagePanel::Describe(Type<TutorialMessagePanel>& type) {
    using Self = TutorialMessagePanel;
    type.Fields<&Self::_messageText, &Self::_textAnimationDuration, &Self::_lockerContainer, &Self::_markerContainer,
                &Self::_maskRect, &Self::_maskSprites>();
}

void TutorialMessagePanel::Init(TablesManager& tablesManager, UIPopupsManager& popups) {
    _tablesManager = &tablesManager;
    _popups = &popups;
}

void TutorialMessagePanel::Hide(bool animated) {
    Base::Hide(animated);
    HidePointer();
}

// ---- the message ----

void TutorialMessagePanel::ShowAnimatedMessage(const std::string& localizationKey, const Arguments& formatArgs) {
    HidePointer();
    AnimateMessage(localizationKey, formatArgs);
}

Promise TutorialMessagePanel::AnimateMessage(const std::string& localizationKey, const Arguments& formatArgs) {
    _textTween.Kill();
    const std::string* translation = Localization::Current().Find(localizationKey);
    std::string text =
        translation && !translation->empty() ? *translation : "Localization not found: " + localizationKey;
    text.erase(text.find_last_not_of("\r\n") + 1);
    if (text == _messageText->GetText()) return Promise::Resolved();

    text = Format(std::move(text), formatArgs);
    Promise typed;
    _messageText->SetText("");
    _textTween = TypeText(*_messageText, text, GetAnimationDuration(text), {this, [typed] { typed.Resolve(); }});
    return typed;
}

float TutorialMessagePanel::GetAnimationDuration(const std::string& text) const {
    return _textAnimationDuration * float(Utf16Length(text)) / REFERENCE_LENGTH_FOR_ANIMATION_DURATION;
}

std::string TutorialMessagePanel::Format(std::string text, const Arguments& formatArgs) const {
    for (std::size_t index = 0; index < formatArgs.size(); ++index) {
        std::string place = "{" + std::to_string(index) + "}", name = ItemName(formatArgs[index]);
        for (auto at = text.find(place); at != text.npos; at = text.find(place, at + name.size()))
            text.replace(at, place.size(), name);
    }
    return text;
}

std::string TutorialMessagePanel::ItemName(const std::string& argument) const {
    if (std::ranges::count(argument, ':') != 1)
        throw ArgumentError("Invalid input " + argument + "! Must be 2 parameters separated by [:]!");
    std::string kind = argument.substr(0, argument.find(':'));
    if (kind != AIRCRAFT_PARAMETER && kind != WEAPON_PARAMETER) {
        Log::Error("Unsupported parameter key " + kind + " in " + argument + "!");
        return {};
    }
    auto key = ParseNumber<int>(argument.substr(kind.size() + 1));
    if (!key) throw ArgumentError("Invalid input " + argument + "! The key must be a number!");
    if (kind == AIRCRAFT_PARAMETER) return _tablesManager->AirctaftTable().GetDefaultAircraft(OfferItem(*key))->Name();
    return _tablesManager->WeaponTable().GetDefaultWeapon(*key)->Name();
}

// ---- pointing ----

void TutorialMessagePanel::ShowMessageWithLocker(const std::string& localizationKey, Rect* targetButton,
                                                 const TutorialMaskData& maskData, const Arguments& formatArgs) {
    _isLocking = maskData.LockerActive;
    HideTutorialMarker();
    if (targetButton) {
        _mask = {true, targetButton, maskData};
        SetWindowSprite(maskData.SpriteName);
        if (_isLocking) HoldListOf(*targetButton);
        SetupMask();
    }
    ShowPointer();
    AnimateMessage(localizationKey, formatArgs);
}

void TutorialMessagePanel::HideTutorialMarker() {
    _markerContainer->Object().SetActive(false);
    _maskRect->SetSize(Vector2(0));
    _maskRect->SetAnchoredPosition({0, Rect::Of(Object()).Height()});  // no seam of the shades shows up there
    _mask.Active = false;
    _stuckSeconds = 0;
    if (_heldList) _heldList->SetEnabled(true);
    _heldList = nullptr;
}

/// Out of its list's view, the only button that can be touched would be lost.
void TutorialMessagePanel::HoldListOf(Rect& button) {
    auto* list = button.Object().GetAbove<ScrollView>();
    if (!list) return;
    list->ScrollTo(button);
    if (!list->IsEnabled()) return;
    _heldList = list;
    list->SetEnabled(false);
}

void TutorialMessagePanel::HidePointer() {
    _isLocking = false;
    _lockerContainer->SetActive(false);
    HideTutorialMarker();
}

/// A sprite goes by the name of its file.
void TutorialMessagePanel::SetWindowSprite(const std::string& name) {
    auto named = std::ranges::find_if(
        _maskSprites, [&](const SpriteRef& sprite) { return std::filesystem::path(sprite->name).stem() == name; });
    const SpriteRef& sprite = named == _maskSprites.end() ? _maskSprites.at(0) : *named;
    Image& image = *_maskRect->Get<Image>();
    image.SetSprite(sprite);
    image.SetImageType(sprite->border.IsEmpty() ? ImageType::Simple : ImageType::Sliced);
}

/// A popup that the script didn't foresee must be answered before the button below it can be pressed.
bool TutorialMessagePanel::GivesWayToPopup() const {
    return _popups->AnyActivePopups() && !(_mask.Active && _mask.Target && _mask.Target->Object().GetAbove<UIPopup>());
}

void TutorialMessagePanel::ShowPointer() {
    const bool givesWay = GivesWayToPopup();
    _lockerContainer->SetActive(_isLocking && !givesWay);
    _markerContainer->Object().SetActive(_mask.Active && !givesWay);
}

void TutorialMessagePanel::OnFrame() {
    ShowPointer();
    if (IsStuck()) HidePointer();
    if (!_mask.Active) return;
    SetupMask();
    if (!GivesWayToPopup()) HandleBackKey();
}

/// It presses the Back button where the player is shown that.
void TutorialMessagePanel::HandleBackKey() {
    if (!_stateManager->HasPanel(UiPanel::MainMenuHeader) || _stateManager->IsSwitching()) return;
    const auto* header = _stateManager->GetPanel<MainMenuHeaderPanel>(UiPanel::MainMenuHeader);
    if (_mask.Target.Get() == header->GetBackButton() && Input::Current().TakeBack())
        _mask.Target->Get<Button>()->Click();
}

/// The player would stay locked out: the button's list was made anew, its panel has closed and the script has nothing
/// to say to that, or the script has closed the window until the server answers, and that is gone.
bool TutorialMessagePanel::IsStuck() {
    constexpr float Patience = 3;  // seconds
    if (_mask.Active && !_mask.Target) return true;
    const bool canGoOn = _mask.Active ? _mask.Target->Object().IsActive() : !_isLocking;
    const float seconds = std::min(Time::UnscaledDelta(), Time::LongestFrame);  // in a pause nothing can go on
    _stuckSeconds = canGoOn ? 0 : _stuckSeconds + seconds;
    return _stuckSeconds > Patience;
}

void TutorialMessagePanel::SetupMask() {
    const Rect& own = Rect::Of(Object());
    auto middle = own.ToLocal(_mask.Target->ScreenCenter());
    if (!middle) return;
    Vector2 place = *middle + _mask.Data.PositionDelta;
    if (_mask.Data.LockerActive) {
        // On whole pixels, or a bright line would show through where the shades around it meet.
        const auto onPixel = [this](Vector2 corner) {
            return Vector2(Object().PointToLocal(glm::round(Object().PointToWorld({corner, 0}))));
        };
        const Vector2 toCorner = (_mask.Target->Size() + _mask.Data.SizeDelta + MASK_SIZE_OFFSET) * 0.5f;
        const Vector2 from = onPixel(place - toCorner), to = onPixel(place + toCorner);
        _maskRect->SetAnchoredPosition((from + to) * 0.5f);
        _maskRect->SetSize(to - from);
    }
    _markerContainer->SetAnchoredPosition(place);
}

}  // namespace Corvane::Falvora::Tutorial
