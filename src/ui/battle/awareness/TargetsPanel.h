#pragma once

#include "ui/battle/instruments/PlayerPanel.h"

namespace Corvane::Falvora {
inline namespace Effects {
class PlayerCamera;
}  // namespace Effects
inline namespace UI {
class HudProjection;
class UiTarget;
}  // namespace UI
}  // namespace Corvane::Falvora

namespace Corvane::Falvora::UI {

/// Keeps a frame on every target that the player's aircraft knows of.
class TargetsPanel : public PlayerPanel {
public:
    using Base = PlayerPanel;
    using TargetRef = std::shared_ptr<TargetInfo>;

    static void Describe(Type<TargetsPanel>& type);
    void Init(PlayerCamera& cameraManager) { _cameraManager = &cameraManager; }

    // Of the player's aircraft; each may be none.
    Units::TargetController* TargetController() const;
    Target* LocalPlayerTarget() const;

    // None if there is no such frame.
    UiTarget* GetTarget(const Unit& target) const;
    UiTarget* GetFirstTarget() const { return _targets.empty() ? nullptr : _targets.front().Get(); }

    void AddTarget(const TargetRef& info);
    void RemoveTarget(const TargetRef& info);
    /// Makes all frames anew.
    void UpdateTargets();
    void Clear();

    void OnCreate() override;

protected:
    void Follow(Unit& player) override;

private:
    void OnPlayerUpdated(Unit* previous, Unit& current);
    void OnDie(Unit&) { Clear(); }
    void UpdateTargetState(UiTarget& frame, const HudProjection& projection, UnitData& player);

    Ref<UiTarget> mTargetReference;
    Ref<Rect> mTargetPanel;
    std::vector<Ref<Rect>> _instruments;  // frames at the edge slide around these

    std::vector<Ref<UiTarget>> _targets;
    PlayerCamera* _cameraManager = nullptr;
};

}  // namespace Corvane::Falvora::UI
