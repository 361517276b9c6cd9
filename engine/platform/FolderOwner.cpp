#include "engine/platform/FolderOwner.h"

#include <grp.h>
#include <pwd.h>
#include <sys/stat.h>
#include <unistd.h>

#include "engine/core/Errors.h"

namespace engine {

static struct stat NearestFolder(std::filesystem::path folder) {
    struct stat found = {};
    folder = std::filesystem::absolute(folder);
    while (stat(folder.c_str(), &found) != 0 && folder.has_relative_path()) folder = folder.parent_path();
    return found;
}

static void MakeFolderFor(uid_t user, gid_t group, const std::filesystem::path& folder) {
    std::filesystem::create_directories(folder);
    if (std::filesystem::is_empty(folder) && chown(folder.c_str(), user, group) != 0)
        throw FileError(fmt::format("can't give {} to user {}", folder.string(), user));
}

void RunAsOwnerOf(const std::filesystem::path& folder, const std::filesystem::path& output) {
    const struct stat nearest = NearestFolder(folder);
    if (geteuid() != 0 || nearest.st_uid == 0) return;
    const passwd* owner = getpwuid(nearest.st_uid);  // null if the system has no such user, as in a container
    const gid_t group = owner ? owner->pw_gid : nearest.st_gid;
    if (!output.empty()) MakeFolderFor(nearest.st_uid, group, output);
    // The groups are changed first, since only root may do that.
    const bool isChanged = (owner ? initgroups(owner->pw_name, group) : setgroups(0, nullptr)) == 0 &&
                           setgid(group) == 0 && setuid(nearest.st_uid) == 0;
    if (!isChanged)
        throw InvalidOperation(fmt::format("can't switch from root to user {}, who owns {}: {}", nearest.st_uid,
                                           folder.string(), std::generic_category().message(errno)));
    setenv("HOME", owner ? owner->pw_dir : "/", 1);
}

}  // namespace engine
