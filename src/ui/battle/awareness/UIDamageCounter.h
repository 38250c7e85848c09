#pragma once

#include "ui/battle/instruments/PlayerPanel.h"

namespace Corvane::Falvora {
inline namespace Effects {
class PlayerCamera;
}  // namespace Effects
inline namespace UI {
class UIDamageCounterElement;
}  // namespace UI
}  // namespace Corvane::Falvora

namespace Corvane::Falvora::UI {

/// Shows the damage that the player deals, as a number over each target.
class UIDamageCounter : public PlayerPanel {
public:
    using Base = PlayerPanel;
    static constexpr std::size_t COUNTER_MAXIMUM_TEXTS = 25;  // above that many numbers, hits aren't counted

    static void Describe(Type<UIDamageCounter>& type);
    void Init(PlayerCamera& cameraManager);

    /// Adds to the number of that object, if it has one.
    void CreateText(SceneObject& attachObject, int damage);
    UIDamageCounterElement* GetAttachedHudCounter(const SceneObject& attachObject) const;

protected:
    void Follow(Unit& player) override;

private:
    void OnPlayerUpdated(Unit* previous, Unit& current);
    void OnOutcomingHit(const HitRef& hit);
    void OnDie(Unit&) { Clear(); }
    void Clear();

    Ref<UIDamageCounterElement> counterTextReference;
    Ref<Rect> counterPanel;
    std::vector<Ref<UIDamageCounterElement>> counterElements;
    PlayerCamera* _playerCamera = nullptr;
};

}  // namespace Corvane::Falvora::UI
