#include "engine/keeping/Preferences.h"

#include <pthread.h>
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <thread>

#include "engine/base/Log.h"
#include "engine/keeping/KeptFile.h"
#include "tests/TemporaryFolder.h"

using namespace Kite;
namespace fs = std::filesystem;

using PreferencesTest = FolderTest;

TEST_F(PreferencesTest, SurviveTheRunWithTheirTypes) {
    fs::path deep = folder / "not" / "there yet";
    {
        Preferences preferences(deep);
        preferences.SetInt("SELECTED_KIT", -3);
        preferences.SetFloat("Sensivity", 0.3f);
        preferences.SetFloat("Whole", 1);
        preferences.SetString("GATEWAY", "\"Жук\"\n");
        preferences.SetInt("gone", 1);
        preferences.Delete("gone");
    }
    Preferences preferences(deep);
    EXPECT_EQ(preferences.GetInt("SELECTED_KIT"), -3);
    EXPECT_EQ(preferences.GetFloat("Sensivity"), 0.3f);
    EXPECT_EQ(preferences.GetFloat("Whole"), 1);
    EXPECT_EQ(preferences.GetString("GATEWAY"), "\"Жук\"\n");
    EXPECT_FALSE(preferences.Has("gone"));
    EXPECT_EQ(preferences.GetInt("gone", 7), 7);
    EXPECT_EQ(preferences.GetInt("GATEWAY", 7), 7);
    EXPECT_EQ(preferences.GetString("SELECTED_KIT", "none"), "none");
}

TEST_F(PreferencesTest, ASliderDoesNotWriteInEveryFrameAndLosesNothing) {
    const auto stored = [&] { return Preferences(folder).GetFloat("Volume"); };
    {
        Preferences preferences(folder);
        for (int step = 1; step <= 100; ++step) {
            preferences.SetFloat("Volume", float(step));
            preferences.WriteIfDue();
        }
        while (!fs::exists(folder / "preferences.json")) std::this_thread::yield();
        EXPECT_EQ(stored(), 1);
        preferences.SetString("flag", "set");
        EXPECT_EQ(stored(), 100) << "whatever is written takes it along";
        preferences.SetFloat("Volume", 7);
    }
    EXPECT_EQ(stored(), 7);
}

TEST_F(PreferencesTest, AFileCutAnywhereLosesTheLastChangeAtMost) {
    Preferences(folder).SetInt("first", 1);
    Preferences(folder).SetInt("second", 2);
    std::string whole = *ReadFile(folder / "preferences.json");
    for (size_t length = 0; length + 2 < whole.size(); length++) {
        ReplaceFile(folder / "preferences.json", whole.substr(0, length));
        LogCapture log;
        Preferences restored(folder);
        EXPECT_EQ(restored.GetInt("first"), 1) << length;
        EXPECT_TRUE(log.Has(LogLevel::Error, "preferences.json, line "));
        EXPECT_TRUE(log.Has(LogLevel::Warning, "restored from"));
    }
    // The next change makes a good file again, and a second accident still finds the good copy.
    Preferences(folder).SetInt("third", 3);
    fs::resize_file(folder / "preferences.json", 5);
    EXPECT_EQ(Preferences(folder).GetInt("first"), 1);
}

TEST_F(PreferencesTest, AChangeThatReturnedOutlivesAKilledProcess) {
    int pipeEnds[2];
    ASSERT_EQ(pipe(pipeEnds), 0);
    pid_t writer = fork();
    if (writer == 0) {
        Preferences preferences(folder);
        for (int i = 1;; i++) {
            preferences.SetString("count", std::to_string(i));
            if (write(pipeEnds[1], &i, sizeof i) < 0) _exit(1);
        }
    }
    int written = 0;
    while (written < 50) ASSERT_EQ(read(pipeEnds[0], &written, sizeof written), ssize_t(sizeof written));
    kill(writer, SIGKILL);
    waitpid(writer, nullptr, 0);
    close(pipeEnds[1]);
    for (int next; read(pipeEnds[0], &next, sizeof next) > 0;) written = next;
    close(pipeEnds[0]);
    EXPECT_GE(std::stoi(Preferences(folder).GetString("count")), written);
}

TEST_F(PreferencesTest, WhatCannotBeWrittenIsReportedAndFollowsWhenItCan) {
    ReplaceFile(folder / "file", "in the way");
    {
        Preferences preferences(folder / "file");
        LogCapture log;
        preferences.SetString("key", "five");
        EXPECT_TRUE(log.Has(LogLevel::Error, "Can't write"));
        EXPECT_EQ(preferences.GetString("key"), "five");
        fs::remove(folder / "file");
    }
    EXPECT_EQ(Preferences(folder / "file").GetString("key"), "five");
}

TEST_F(PreferencesTest, AreWrittenThoughNoThreadCanBeHad) {
    pthread_attr_t usual, unobtainable;
    for (auto* each : {&usual, &unobtainable}) pthread_getattr_default_np(each);
    pthread_attr_setstacksize(&unobtainable, std::size_t(1) << 48);
    pthread_setattr_default_np(&unobtainable);
    EXPECT_NO_THROW(Preferences(folder).SetString("receipt", "paid for"));
    pthread_setattr_default_np(&usual);
    EXPECT_EQ(Preferences(folder).GetString("receipt"), "paid for");
}

TEST_F(PreferencesTest, WhatAFolderHeldBeforeItCouldBeReadIsntLost) {
    Preferences(folder / "data").SetString("player", "Ada");
    fs::rename(folder / "data", folder / "aside");
    ReplaceFile(folder / "data", "in the way");
    {
        Preferences preferences(folder / "data");
        preferences.SetString("player", "Bob");
        fs::remove(folder / "data");
        fs::rename(folder / "aside", folder / "data");
    }
    EXPECT_EQ(Preferences(folder / "data").GetString("player"), "Ada");
}
