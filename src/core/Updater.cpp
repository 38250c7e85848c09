#include "core/Updater.h"

#include <algorithm>

#include "engine/scene/Time.h"

namespace Corvane::Falvora {

void Updater::Describe(Type<Updater>& type) {
    type.RunsAt(FrameOrder::FramePump);
}

void Updater::StartUpdate(IUpdatable* updatable) {
    Ref<IUpdatable> added = updatable;
    if (std::find(_updateList.begin(), _updateList.end(), added) == _updateList.end()) _updateList.push_back(added);
}

void Updater::StopUpdate(IUpdatable* updatable) {
    auto found = std::find(_updateList.begin(), _updateList.end(), Ref<IUpdatable>(updatable));
    if (found != _updateList.end()) _updateList.erase(found);
}

void Updater::OnFrame() {
    std::erase_if(_updateList, [](const auto& updatable) { return updatable.IsDestroyed(); });
    float deltaTime = Time::Delta();
    for (std::size_t i = 0; i < _updateList.size(); ++i) {
        Ref<IUpdatable> updatable = _updateList[i];  // the list may grow while it runs
        if (!updatable.IsDestroyed()) updatable->Update(deltaTime);
    }
}

}  // namespace Corvane::Falvora
