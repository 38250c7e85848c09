#include "ui/menu/store/EmptyListNotice.h"

#include <algorithm>

#include "engine/scene/SceneObject.h"
#include "engine/scene/Template.h"

namespace Corvane::Falvora::UI {

void EmptyListNotice::Describe(Type<EmptyListNotice>& type) {
    type.Fields<&EmptyListNotice::_lists, &EmptyListNotice::_notice>();
}

void EmptyListNotice::OnLateFrame() {
    auto hasCard = [](const Ref<SceneObject>& list) {
        return std::ranges::any_of(list->Children(), [](auto& card) { return card->IsActive(); });
    };
    _notice->SetActive(std::ranges::none_of(_lists, hasCard));
}

}  // namespace Corvane::Falvora::UI
