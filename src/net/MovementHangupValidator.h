#pragma once

#include "core/Namespaces.h"
#include "engine/base/Math.h"

namespace Corvane::Falvora::Services {

/// Notices when what is shown of a replicated entity can't follow what is received of it.
class MovementHangupValidator {
public:
    static constexpr float HANGUP_DISTANCE = 10;  // metres
    static constexpr int TOLERANCE = 10;          // checks in a row

    void AddRemoteState(const Vector3& position) {
        _passedRemoteDistance += Distance(_previousRemoteState, position);
        _previousRemoteState = position;
    }
    void AddLocalState(const Vector3& position) {
        _passedLocalDistance += Distance(_previousLocalState, position);
        _previousLocalState = position;
    }

    /// False, and everything forgotten, if the received way has been longer for too many checks.
    bool Validate() {
        if (_passedRemoteDistance - _passedLocalDistance <= HANGUP_DISTANCE) {
            _invalidIterations = 0;
            return true;
        }
        if (++_invalidIterations <= TOLERANCE) return true;
        Reset();
        return false;
    }
    void Reset() { *this = {}; }

private:
    Vector3 _previousRemoteState = ZeroVector;
    Vector3 _previousLocalState = ZeroVector;
    float _passedRemoteDistance = 0;
    float _passedLocalDistance = 0;
    int _invalidIterations = 0;
};

}  // namespace Corvane::Falvora::Services
