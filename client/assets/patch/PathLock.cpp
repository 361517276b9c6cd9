#include "client/assets/patch/PathLock.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include "engine/files/Removing.h"

namespace client {

bool PathLock::Share() {
    isAlone_ = false;
    if (Lock(LOCK_SH)) return true;
    Release();
    return false;
}

// Takes the exclusive lock. A shared lock has to be released for a moment before it becomes exclusive. So that no other
// client takes it in that moment, each client locks the parent folder first. Single files don't need this, since their
// locks are never shared.
bool PathLock::TakeAlone() {
    if (isAlone_) return true;
    PathLock turn(WithoutLastSlash(path_).parent_path().string());
    const bool isShared = id_ >= 0;
    isAlone_ = (!fs::is_directory(path_) || turn.Lock(LOCK_EX)) && Lock(LOCK_EX);
    if (!isAlone_) isShared ? void(Lock(LOCK_SH)) : Release();
    return isAlone_;
}

void PathLock::Release() {
    isAlone_ = false;
    if (id_ >= 0) close(std::exchange(id_, -1));
}

// Returns whether the lock was taken. If the path doesn't exist or can't be locked, no other client can have locked it,
// so this succeeds, too.
bool PathLock::Lock(int how) {
    if (id_ < 0) id_ = open(path_.c_str(), O_RDONLY | O_CLOEXEC);
    return id_ < 0 || flock(id_, how | LOCK_NB) == 0 || errno != EWOULDBLOCK;
}

}  // namespace client
