/*
 * Checks turning enum members into text and back, for types with negative, far apart and nested
 * members. A value without a name is written as its number, and numbers are read back if the
 * underlying type can hold them.
 */
#include "engine/base/EnumNames.h"

#include <gtest/gtest.h>

using namespace Kite;

namespace {

enum class RoomKind { Unknown = -1, All, DeathMatch, WeaponTesting = 200 };
enum class Small : uint8_t { A, Z = 255 };
enum class Wide { Speed = 5, Dps = 1000 };
enum class Sparse : int64_t { Fine = 0, Offline = 9999, Far = 1ll << 40 };
template <class A, class B>
struct Holder {
    enum class Inner { First, Second };
};

}  // namespace

// Wide and Sparse say where their members lie: one by a range, the other by a list, since its
// values spread up to 1 << 40. This must stand before the first use of either type.
template <>
struct Kite::EnumMembers<Wide> : Kite::EnumRange<Wide, 0, 1000> {};
template <>
struct Kite::EnumMembers<Sparse> : Kite::EnumList<Sparse::Offline, Sparse::Fine, Sparse::Far> {};

TEST(EnumNames, MembersTurnIntoTextAndBack) {
    EXPECT_EQ(EnumToText(RoomKind::Unknown), "Unknown");
    EXPECT_EQ(EnumToText(RoomKind::WeaponTesting), "WeaponTesting");
    EXPECT_EQ(EnumToText(RoomKind(7)), "7");
    EXPECT_EQ(EnumToText(Small::Z), "Z");
    EXPECT_EQ(EnumToText(Wide::Dps), "Dps");
    EXPECT_EQ(EnumToText(Sparse::Far), "Far");
    // The type's own name holds commas and "::", and still just the member may remain.
    EXPECT_EQ(EnumToText(Holder<int, std::pair<int, int>>::Inner::Second), "Second");

    EXPECT_EQ(EnumFromText<RoomKind>("DeathMatch"), RoomKind::DeathMatch);
    EXPECT_EQ(EnumFromText<RoomKind>("-1"), RoomKind::Unknown);
    EXPECT_EQ(EnumFromText<RoomKind>("77"), RoomKind(77));
    for (const char* bad : {"deathmatch", "", "1x", "RoomKind::All", "5000000000"}) {
        EXPECT_EQ(EnumFromText<RoomKind>(bad), std::nullopt) << bad;
    }
    EXPECT_EQ(EnumFromText<Small>("256"), std::nullopt);
    // The order is that of the values, not that of the list above.
    EXPECT_EQ(EnumNameList<Sparse>(), "Fine, Offline, Far");
    EXPECT_EQ(EnumValues<Small>(), (std::vector{Small::A, Small::Z}));
}
