#pragma once

#include <vector>

#include "units/UnitController.h"

namespace Corvane::Falvora::Effects {

/// Lets a visual model appear and vanish little by little. It begins vanished. What is hung on the model later has a
/// dissolver of its own and follows as a child.
class Dissolver : public UnitController {
public:
    using Base = UnitController;
    static constexpr float DISSOLVE_EFFECT_SPEED = 0.04f;  // of the way that is left, in a usual frame

    void Show() { SetHidden(false); }
    void Hide() { SetHidden(true); }
    void SetHidden(bool hidden);
    /// It shall be hidden, whatever can still be seen.
    bool IsHidden() const { return _dissolve; }

    void RegisterChild(Dissolver& child);
    void UnregisterChild(Dissolver& child);

    /// Finds out anew what there is to be seen.
    void CacheMeshes();
    void UpdateDissolve(bool instant);

    // In every frame as long as it is almost or fully so, and wanted.
    Event<> OnShown;
    Event<> OnHidden;

    void EnterParts(UnitParts& parts) override;
    void OnCreate() override;
    void OnFrame() override;

private:
    float Target() const { return _dissolve ? 0 : 1; }

    std::vector<Ref<MeshRenderer>> _meshRenderers;
    std::vector<Ref<Dissolver>> _children;
    float _dissolveValue = 0;  // 0 hidden, 1 shown
    bool _dissolve = false;
};

}  // namespace Corvane::Falvora::Effects
