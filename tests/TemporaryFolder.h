#pragma once

#include <gtest/gtest.h>
#include <stdlib.h>

#include <filesystem>
#include <string>

/// A test with a folder of its own, which is gone afterwards.
class FolderTest : public testing::Test {
protected:
    FolderTest() {
        std::string name = std::filesystem::temp_directory_path() / "test-XXXXXX";
        folder = mkdtemp(name.data());
    }
    ~FolderTest() override { std::filesystem::remove_all(folder); }

    std::filesystem::path folder;
};
