#include "sample/world/SharedFile.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

namespace sample {

FileLock::FileLock(const engine::fs::path& folder) {
    engine::fs::create_directories(folder);  // somebody may have deleted it while the server runs
    id_ = ::open((folder / ".lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0644);
    int result = -1;
    while (id_ >= 0 && (result = ::flock(id_, LOCK_EX)) != 0 && errno == EINTR) continue;
    if (result == 0) return;
    const std::string reason = std::generic_category().message(errno);
    if (id_ >= 0) ::close(id_);
    throw engine::FileError(fmt::format("can't lock the files in \"{}\": {}", folder.string(), reason));
}

FileLock::~FileLock() {
    ::close(id_);
}

}  // namespace sample
