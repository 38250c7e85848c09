#pragma once

namespace Kite {

/// How pictures keep time with the screen. Each stands for the same number of refreshes, or motion would stutter: for
/// as many as the wanted frame rate allows.
struct PicturePace {
    int refreshes;    // for which a picture stands at least; 0: it doesn't wait for the screen
    int mostASecond;  // pictures, where the screen doesn't hold them up

    /// For a screen with so many refreshes a second; 0 if nobody knows.
    static PicturePace On(int refreshRate, int targetFrameRate, int verticalSyncCount);
};

}  // namespace Kite
