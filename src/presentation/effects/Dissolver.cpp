#include "presentation/effects/Dissolver.h"

#include "engine/graphics/MeshRenderer.h"
#include "presentation/UsualFrames.h"
#include "units/Unit.h"

namespace Corvane::Falvora::Effects {

void Dissolver::EnterParts(UnitParts& parts) {
    parts.Dissolver = this;
}

void Dissolver::OnCreate() {
    CacheMeshes();
    Hide();
    UpdateDissolve(true);
}

void Dissolver::CacheMeshes() {
    _meshRenderers.clear();
    for (MeshRenderer* renderer : Object().GetAllBelow<MeshRenderer>(true)) _meshRenderers.push_back(renderer);
}

void Dissolver::SetHidden(bool hidden) {
    _dissolve = hidden;
    for (auto& child : _children)
        if (child) child->SetHidden(hidden);
}

void Dissolver::RegisterChild(Dissolver& child) {
    _children.push_back(&child);
    child.SetHidden(_dissolve);
}

void Dissolver::UnregisterChild(Dissolver& child) {
    std::erase(_children, Ref(&child));
}

void Dissolver::UpdateDissolve(bool instant) {
    static const NameId Dissolve{"_Dissolve"};
    if (instant) _dissolveValue = Target();
    const Vector4 value(_dissolveValue, _dissolve ? 1 : 0, 0, 0);
    for (auto& renderer : _meshRenderers)
        if (renderer) renderer->properties.Set(Dissolve, value);
}

void Dissolver::OnFrame() {
    constexpr float Almost = 0.4f;
    _dissolveValue = Lerp(_dissolveValue, Target(), ShareInFrame(DISSOLVE_EFFECT_SPEED));
    UpdateDissolve(false);
    if (std::fabs(_dissolveValue - Target()) < Almost) _dissolve ? OnHidden() : OnShown();
}

}  // namespace Corvane::Falvora::Effects
