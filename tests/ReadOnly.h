// While this object lives, a folder or a single file can be read but not written, even if the tests run as root.
//
//     const ReadOnly locked(folder.path());
//     EXPECT_THROW(WriteAtomically(folder / "a.txt", text), FileError);
#pragma once

#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>

class ReadOnly {
public:
    explicit ReadOnly(std::filesystem::path folder) : folder_(std::move(folder)) {
        Allow(std::filesystem::perms::owner_write, std::filesystem::perm_options::remove);
        Allow(std::filesystem::perms(0555), std::filesystem::perm_options::add);
        if (isRoot_) EXPECT_EQ(seteuid(65534), 0);
    }
    ~ReadOnly() {
        if (isRoot_) EXPECT_EQ(seteuid(0), 0);
        Allow(std::filesystem::perms::owner_write, std::filesystem::perm_options::add);
    }

private:
    void Allow(std::filesystem::perms rights, std::filesystem::perm_options how) {
        std::filesystem::permissions(folder_, rights, how);
        if (!std::filesystem::is_directory(folder_)) return;
        for (const std::filesystem::path& path : std::filesystem::recursive_directory_iterator(folder_))
            std::filesystem::permissions(path, rights, how);
    }
    std::filesystem::path folder_;
    bool isRoot_ = geteuid() == 0;
};
