// Several games may run on one device. Whoever plays from a folder shares it; who changes what plays there, or fetches a
// file, has to be alone with it.
//
//     if (!folder.Share()) ...                          // somebody changes it just now
//     if (folder.TakeAlone()) MoveFiles();              // nobody else gets it until the next Share or Release
//
// A game that dies has let go.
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
