#pragma once

#include <vector>

#include "core/Namespaces.h"
#include "engine/scene/Component.h"

namespace Corvane::Falvora::UI {

/// Shows a notice in place of lists in which no card is left.
class EmptyListNotice : public Component {
public:
    static void Describe(Type<EmptyListNotice>& type);

    void OnLateFrame() override;

private:
    std::vector<Ref<SceneObject>> _lists;  // the cards' parents
    Ref<SceneObject> _notice;
};

}  // namespace Corvane::Falvora::UI
