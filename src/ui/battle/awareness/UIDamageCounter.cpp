#include "ui/battle/awareness/UIDamageCounter.h"

#include "engine/scene/World.h"
#include "engine/ui/Rect.h"
#include "ui/battle/awareness/UIDamageCounterElement.h"

namespace Corvane::Falvora::UI {

void UIDamageCounter::Describe(Type<UIDamageCounter>& type) {
    using Self = UIDamageCounter;
    type.Fields<&Self::counterTextReference, &Self::counterPanel>();
}

void UIDamageCounter::Init(PlayerCamera& cameraManager) {
    _playerCamera = &cameraManager;
    _unitsHolder->OnPlayerUpdated.Subscribe(this, &UIDamageCounter::OnPlayerUpdated);
    if (Player()) OnPlayerUpdated(nullptr, *Player());
}

void UIDamageCounter::OnPlayerUpdated(Unit* previous, Unit& current) {
    if (previous) {
        previous->Data()->Battle().OnOutcomingHit.Unsubscribe(this, &UIDamageCounter::OnOutcomingHit);
        previous->EventsManager().OnDie.Unsubscribe(this, &UIDamageCounter::OnDie);
    }
    current.Data()->Battle().OnOutcomingHit.Subscribe(this, &UIDamageCounter::OnOutcomingHit);
    current.EventsManager().OnDie.Subscribe(this, &UIDamageCounter::OnDie);
    Clear();  // what his missiles hit after his death
}

void UIDamageCounter::OnOutcomingHit(const HitRef& hit) {
    constexpr float Most = 1e9f;  // fits a whole number
    if (const Unit* unit = _unitsHolder->GetUnit(hit->TargetUnitId))
        CreateText(unit->Object(), int(std::clamp(hit->Damage, -Most, Most)));
}

void UIDamageCounter::CreateText(SceneObject& attachObject, int damage) {
    if (counterElements.size() > COUNTER_MAXIMUM_TEXTS) return;

    UIDamageCounterElement* element = GetAttachedHudCounter(attachObject);
    if (element) {
        element->ResetLiveParams();
        element->AddValue(damage);
    } else {
        element = &GetWorld().Instantiate<UIDamageCounterElement>(counterTextReference->Object(),
                                                                  {.parent = &counterPanel->Object()});
        element->Setup(attachObject, damage);
        element->Object().SetActive(true);
        counterElements.push_back(element);
    }
    element->PlayAnimation();
}

UIDamageCounterElement* UIDamageCounter::GetAttachedHudCounter(const SceneObject& attachObject) const {
    for (const auto& element : counterElements)
        if (element->GetTextAttachObject() == &attachObject) return element.Get();
    return nullptr;
}

void UIDamageCounter::Follow(Unit&) {
    const HudProjection projection(*_playerCamera, *this);
    for (auto& element : counterElements) {
        element->Advance(projection);
        if (element->IsOver()) element->Object().Destroy();
    }
    std::erase_if(counterElements, [](const auto& element) { return element.IsDestroyed(); });
}

void UIDamageCounter::Clear() {
    for (auto& element : counterElements) element->Object().Destroy();
    counterElements.clear();
}

}  // namespace Corvane::Falvora::UI
