// Locks a file or folder, since several clients may run on one device. Clients share the lock of the folder whose files
// they use. To change the files in use, or to download a file, a client needs an exclusive lock.
//
//     if (!folder.Share()) ...                          // another client is changing the files
//     if (folder.TakeAlone()) MoveFiles();              // exclusive until the next Share or Release
//
// If a client crashes, its locks are released.
#pragma once

#include "client/Common.h"

namespace client {

class PathLock {
public:
    explicit PathLock(std::string path) : path_(std::move(path)) {}
    ~PathLock() { Release(); }
    PathLock(const PathLock&) = delete;

    bool Share();
    bool TakeAlone();
    void Release();
    bool isTaken() const { return id_ >= 0; }

private:
    bool Lock(int how);

    std::string path_;
    int id_ = -1;
    bool isAlone_ = false;
};

}  // namespace client
