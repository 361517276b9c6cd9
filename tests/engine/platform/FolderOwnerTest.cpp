#include "engine/platform/FolderOwner.h"

#include <grp.h>
#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

#include "engine/files/Files.h"

namespace engine {
namespace {

// Returns 0 if the process has become this user for good, without root's groups, and can write files in the folder and in
// a new folder for pictures. Otherwise returns the number of the check that failed.
int ContinueAs(uid_t user, const fs::path& folder, const fs::path& pictures) {
    RunAsOwnerOf(folder / "userdata/not/there/yet", pictures);
    if (getuid() != user || getgid() != user || getgroups(0, nullptr) != 0) return 1;
    if (setuid(0) == 0 || setgid(0) == 0) return 2;
    WriteAtomically(folder / "userdata/settings.txt", std::string_view("quiet"));
    WriteAtomically(pictures / "001.png", std::string_view("picture"));
    return getenv("HOME") == std::string("/root") ? 3 : 0;
}

TEST(FolderOwner, RootBecomesTheOwnerOfTheNearestExistingFolder) {
    if (geteuid() != 0) GTEST_SKIP() << "only root can become another user";
    constexpr uid_t stranger = 54321;
    const ScratchFolder folder, ofRoot;
    fs::permissions(ofRoot.path(), fs::perms(0755));
    ASSERT_EQ(chown(folder.path().c_str(), stranger, stranger), 0);
    const pid_t process = fork();
    if (process == 0) {
        setenv("HOME", "/root", 1);
        const gid_t groups[] = {0, 4};
        _exit(setgroups(2, groups) == 0 ? ContinueAs(stranger, folder.path(), ofRoot / "new/shots") : 4);
    }
    int status = 0;
    waitpid(process, &status, 0);
    ASSERT_TRUE(WIFEXITED(status));
    EXPECT_EQ(WEXITSTATUS(status), 0);
}

TEST(FolderOwner, RootStaysRootInItsOwnFolder) {
    const ScratchFolder folder;
    const uid_t before = geteuid();
    RunAsOwnerOf(folder / "userdata");
    EXPECT_EQ(geteuid(), before);
}

}  // namespace
}  // namespace engine
