#pragma once

namespace Kite {

inline bool ExpectsExceptions = false;

/// An exception in a callback or a routine fails the running test, unless the test has called this.
inline void ExpectExceptions() {
    ExpectsExceptions = true;
}

}  // namespace Kite
