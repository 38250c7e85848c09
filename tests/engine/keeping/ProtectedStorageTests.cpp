#include "engine/keeping/ProtectedStorage.h"

#include "engine/base/Log.h"
#include "engine/keeping/KeptFile.h"
#include "tests/TemporaryFolder.h"

using namespace Kite;
namespace fs = std::filesystem;

using ProtectedStorageTest = FolderTest;

TEST_F(ProtectedStorageTest, KeepsSecretsSealedAndForThisUserAlone) {
    ProtectedStorage(folder).Store("CACHE_AUTH_TOKEN", "very secret");
    ProtectedStorage(folder).Store("CACHE_CRYPTO_KEY", "another one");
    EXPECT_EQ(ProtectedStorage(folder).Read("CACHE_AUTH_TOKEN"), "very secret");
    for (auto& file : fs::directory_iterator(folder)) {
        EXPECT_EQ(fs::status(file).permissions(), fs::perms::owner_read | fs::perms::owner_write) << file;
        EXPECT_EQ(ReadFile(file)->find("secret"), std::string::npos) << file;
    }

    ProtectedStorage(folder).Delete("CACHE_AUTH_TOKEN");
    ProtectedStorage storage(folder);
    EXPECT_FALSE(storage.Has("CACHE_AUTH_TOKEN"));
    EXPECT_EQ(storage.Read("CACHE_AUTH_TOKEN"), std::nullopt);
    EXPECT_EQ(storage.Read("CACHE_CRYPTO_KEY"), "another one");
}

TEST_F(ProtectedStorageTest, StartsEmptyWhenItCannotBeOpened) {
    ProtectedStorage(folder).Store("key", "secret");
    for (const char* damage : {"protected", "protected.key"}) {
        ProtectedStorage(folder).Store("key", "secret");
        std::string bytes = *ReadFile(folder / damage);
        bytes[10] ^= 1;
        ReplaceFile(folder / damage, bytes);
        LogCapture log;
        EXPECT_FALSE(ProtectedStorage(folder).Has("key"));
        EXPECT_TRUE(log.Has(LogLevel::Error, "protected storage"));
        EXPECT_FALSE(log.Has(LogLevel::Error, "secret"));
    }
    fs::resize_file(folder / "protected", 3);
    EXPECT_FALSE(ProtectedStorage(folder).Has("key"));
}
