#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>

#include "server/Server.h"
#include "tests/server/LocalServer.h"

namespace Corvane::Falvora::Server {

/// Milliseconds. What the sanitizers cost has nothing to do with the server.
#if __has_feature(address_sanitizer)
constexpr double MedianLimit = 1000;
#else
constexpr double MedianLimit = 50;
#endif

class ServerUnderLoad : public ServerTest {};

TEST_F(ServerUnderLoad, TwentyPlayersAtOnceAreAnsweredQuickly) {
    Start();
    constexpr int players = 20;
    std::vector<std::vector<double>> waits(players);
    std::vector<std::thread> threads;
    for (int number = 0; number < players; ++number) {
        threads.emplace_back([&, number] {
            const auto measure = [&](auto&& action) {
                const auto begin = std::chrono::steady_clock::now();
                action();
                waits[std::size_t(number)].push_back(
                    std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - begin).count());
            };
            TestPlayer player(Address(), "player " + std::to_string(number));
            player.Get("/api?version=0.0.1");
            measure([&] { player.TakeKeys(); });
            measure([&] {
                player.Connect();
                player.WaitFor("UpdateProfile");
            });
            Json bought;
            measure([&] {
                bought = player.Ask(Request("ShopBuy").Parameter("key", 10012).Parameter("meta", player.ItemId(21)),
                                    "ShopPurchase");
            });
            const auto equip = Request("UserItemSlotSet")
                                   .Parameter("item_id", player.ItemId(21))
                                   .Parameter("slot_idx", 3)
                                   .Parameter("item_set_id", bought["created_item_id"].get<int>());
            measure([&] { player.Ask(equip, "UpdateUserItems"); });
            measure([&] { player.Ask(Request("RoomSearch").Parameter("room_type", 0), "RoomWaitMatching"); });
            player.WaitFor("RoomJoined");
        });
    }
    for (std::thread& thread : threads) thread.join();

    std::vector<double> all;
    for (const std::vector<double>& own : waits) all.insert(all.end(), own.begin(), own.end());
    ASSERT_EQ(all.size(), players * 5u);
    std::nth_element(all.begin(), all.begin() + players * 5 / 2, all.end());
    const double median = all[players * 5 / 2];
    RecordProperty("median_ms", std::to_string(median));
    EXPECT_LT(median, MedianLimit);
}

TEST_F(ServerUnderLoad, AnswersStayQuickHoweverManyAccountsAndLinksThereAre) {
    Start();
    auto player = SignIn("device");
    const std::string id = std::to_string(player->Id());
    Database(folder / "players.db")
        .Run(
            "WITH RECURSIVE numbers(n) AS (SELECT 1000 UNION ALL SELECT n + 1 FROM numbers WHERE n < 100000)"
            "INSERT INTO players (id, state) SELECT n, '' FROM numbers;"
            "INSERT INTO accounts SELECT 'public-google', hex(randomblob(64)), id FROM players WHERE id >= 1000;"
            "INSERT INTO accounts SELECT 'google-token token', hex(randomblob(64)), " +
            id +
            " FROM players;"
            "INSERT INTO accounts SELECT 'made up ' || id, '', " +
            id + " FROM players WHERE id < 20000");
    const auto begin = std::chrono::steady_clock::now();
    for (int count = 0; count < 20; ++count) player->Ask(Request("PersonalOffers"), "PersonalOffers");
    EXPECT_LT(std::chrono::steady_clock::now() - begin, std::chrono::seconds(2));
}

TEST_F(ServerUnderLoad, NoFinishedPurchaseIsLostWhenTheServerIsKilled) {
    int channel[2];
    ASSERT_EQ(pipe(channel), 0);
    const pid_t process = fork();
    if (process == 0) {
        GameServer server(options);
        const std::string announcement = server.Announcement();
        if (write(channel[1], announcement.data(), announcement.size()) < 0) _exit(1);
        server.Run();
        _exit(0);
    }
    std::string announcement(1000, '\0');
    announcement.resize(std::size_t(read(channel[0], announcement.data(), announcement.size())));
    close(channel[0]);
    close(channel[1]);

    // Several buy without a pause, until their server dies in the middle of it.
    constexpr int players = 5, spent = 45;
    std::atomic<int> purchases = 0;
    std::vector<int> confirmed(players), softBefore(players);
    std::vector<std::thread> threads;
    for (std::size_t number = 0; number < players; ++number) {
        threads.emplace_back([&, number] {
            TestPlayer player(ServerAddress(announcement), "player " + std::to_string(number));
            player.SignIn();
            softBefore[number] = player.profile["soft_money"];
            try {
                while (player.IsConnected()) {
                    player.Tell(Request("ShopBuy").Parameter("key", 30002).Parameter("meta", 1));
                    if (!player.Hears("ShopPurchase")) break;
                    ++confirmed[number];
                    ++purchases;
                }
            } catch (const Kite::Error&) {
                // The connection broke while sending.
            }
        });
    }
    while (purchases < 100) std::this_thread::yield();
    kill(process, SIGKILL);
    waitpid(process, nullptr, 0);
    for (std::thread& thread : threads) thread.join();

    Start();
    for (std::size_t number = 0; number < players; ++number) {
        auto player = SignIn("player " + std::to_string(number));
        const int points = player->profile["counters"]["upgrade_points"][1]["count"].get<int>() - 15;
        EXPECT_GE(points, confirmed[number]);
        EXPECT_LE(points, confirmed[number] + 1) << "the last one may have happened without an answer";
        EXPECT_EQ(player->profile["soft_money"], softBefore[number] - points * spent)
            << "paid and received, or neither";
    }
}

}  // namespace Corvane::Falvora::Server
