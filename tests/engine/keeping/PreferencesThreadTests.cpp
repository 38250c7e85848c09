#include <sys/syscall.h>
#include <unistd.h>

#include <atomic>
#include <thread>

#include "engine/keeping/Preferences.h"
#include "tests/TemporaryFolder.h"

namespace {

std::atomic<bool> isDiskBusy = false, wasDiskAwaited = false;

}  // namespace

/// The disk for all in this program.
extern "C" int fsync(int file) {
    constexpr int LongestWait = 1000;
    for (int waits = 0; isDiskBusy && !wasDiskAwaited; ++waits) {
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
        wasDiskAwaited = waits == LongestWait;  // whoever would free it waits for it
    }
    return int(syscall(SYS_fsync, file));
}

namespace Kite {

using PreferencesThreadTest = FolderTest;

TEST_F(PreferencesThreadTest, ASlowDiskHoldsUpNoFlightAndLosesNothing) {
    {
        Preferences preferences(folder);
        isDiskBusy = true;
        for (int flight = 1; flight <= 10; ++flight) {
            preferences.SetInt("flights", flight);
            preferences.Delete("news");
            preferences.WriteIfDue();
        }
        isDiskBusy = false;
        EXPECT_FALSE(wasDiskAwaited);

        preferences.SetString("receipt", "paid");
        const Preferences stored(folder);
        EXPECT_EQ(stored.GetString("receipt"), "paid") << "before it is handed in";
        EXPECT_EQ(stored.GetInt("flights"), 10);
        isDiskBusy = true;
        preferences.SetInt("flights", 11);
        preferences.SetInt("flights", 12);
        isDiskBusy = false;
    }
    EXPECT_EQ(Preferences(folder).GetInt("flights"), 12);
}

}  // namespace Kite
