// Places that the console's commands may touch.
#pragma once

#include "client/frame/config/GamePath.h"
#include "engine/files/Files.h"

namespace client {

// Below the cache path: what a server has pushed, a path a line.
constexpr const char* syncFileList = "__sync_file_list__.txt";

// Throws for a name that leads out of the writable folder.
inline fs::path WritableFile(const std::string& name) {
    return JoinInside(GamePath::writablePath, name);
}
inline fs::path CacheFile(const char* name) {
    return fs::path(GamePath::cachePath) / name;
}

}  // namespace client
