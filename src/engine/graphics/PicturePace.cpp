#include "engine/graphics/PicturePace.h"

#include <algorithm>

namespace Kite {

PicturePace PicturePace::On(int refreshRate, int targetFrameRate, int verticalSyncCount) {
    if (verticalSyncCount <= 0 || refreshRate <= 0) return {verticalSyncCount, targetFrameRate};
    const int almost = refreshRate * 21 / 20;  // 119 are twice 60, too
    const int refreshes = verticalSyncCount * std::max(1, almost / targetFrameRate);
    // A little more than are shown: of two that keep the same time, each would now and then wait for the other.
    return {refreshes, refreshRate * 11 / 10 / refreshes + 1};
}

}  // namespace Kite
