#include "client/assets/patch/PathLock.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

namespace client {

bool PathLock::Share() {
    return Lock(LOCK_SH);
}

bool PathLock::TakeAlone() {
    const bool wasShared = id_ >= 0;
    if (Lock(LOCK_EX)) return true;
    wasShared ? void(Share()) : Release();  // asking for more has given up what it had
    return false;
}

void PathLock::Release() {
    if (id_ >= 0) close(std::exchange(id_, -1));
}

// Where there is nothing yet, or nothing that can be locked, nobody else is there either.
bool PathLock::Lock(int how) {
    if (id_ < 0) id_ = open(path_.c_str(), O_RDONLY | O_CLOEXEC);
    return id_ < 0 || flock(id_, how | LOCK_NB) == 0 || errno != EWOULDBLOCK;
}

}  // namespace client
