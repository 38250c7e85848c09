#pragma once

#include <memory>
#include <vector>

#include "core/Namespaces.h"
#include "engine/scene/Component.h"

namespace Corvane::Falvora::UI {

/// One claim whose rewards are still flying.
class QuestClaimAnimationOperation {
public:
    explicit QuestClaimAnimationOperation(Callback<> onResolved) : _onResolved(std::move(onResolved)) {}
    void Resolve() { std::exchange(_onResolved, {})(); }

private:
    Callback<> _onResolved;
};

/// Knows the claims of one quest that are under way. As long as there are any, its rows must stay what they are.
class QuestClaimAnimationHandler : public Tracked {
public:
    QuestClaimAnimationOperation RegisterClaimAnimation() {
        int id = _active.emplace_back(++_lastId);
        return QuestClaimAnimationOperation({this, [this, id] { std::erase(_active, id); }});
    }
    bool HasActiveAnimations() const { return !_active.empty(); }
    void Clear() { _active.clear(); }

private:
    std::vector<int> _active;
    int _lastId = 0;
};

}  // namespace Corvane::Falvora::UI
