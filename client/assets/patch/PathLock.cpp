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

// Asking for more gives up what one had, if only for a moment. So all ask for a folder one after the other, also who
// doesn't share it yet: nobody gets it meanwhile. Single files are never shared.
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

// Where there is nothing yet, or nothing that can be locked, nobody else is there either.
bool PathLock::Lock(int how) {
    if (id_ < 0) id_ = open(path_.c_str(), O_RDONLY | O_CLOEXEC);
    return id_ < 0 || flock(id_, how | LOCK_NB) == 0 || errno != EWOULDBLOCK;
}

}  // namespace client
