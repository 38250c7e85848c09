#include "engine/graphics/PicturePace.h"

#include <gtest/gtest.h>

namespace Kite {
namespace {

TEST(PicturePace, EveryScreenShowsAllPicturesEquallyLongAndAboutAsManyAsWanted) {
    const struct {
        int refreshRate, refreshes;
    } screens[] = {{50, 1},  {59, 1},  {60, 1},  {72, 1},  {75, 1}, {90, 1},
                   {119, 2}, {120, 2}, {144, 2}, {165, 2}, {240, 4}};
    for (auto& [refreshRate, refreshes] : screens) {
        const PicturePace pace = PicturePace::On(refreshRate, 60, 1);
        EXPECT_EQ(pace.refreshes, refreshes) << refreshRate;
        const float shown = float(refreshRate) / float(refreshes);
        EXPECT_GT(float(pace.mostASecond), shown * 1.05f) << refreshRate << ": the screen alone sets the beat";
        EXPECT_LT(float(pace.mostASecond), shown * 1.15f) << refreshRate << ": also where it doesn't wait";

        const PicturePace onPhones = PicturePace::On(refreshRate, 300, 1);
        EXPECT_EQ(onPhones.refreshes, 1) << refreshRate;
        EXPECT_GT(onPhones.mostASecond, refreshRate);
    }
}

TEST(PicturePace, WithoutAScreenToWaitForItIsTheWantedOne) {
    const struct {
        int refreshRate, verticalSyncCount;
    } cases[] = {{0, 1}, {0, 0}, {144, 0}};
    for (auto& [refreshRate, verticalSyncCount] : cases) {
        const PicturePace pace = PicturePace::On(refreshRate, 60, verticalSyncCount);
        EXPECT_EQ(pace.refreshes, verticalSyncCount);
        EXPECT_EQ(pace.mostASecond, 60);
    }
}

}  // namespace
}  // namespace Kite
