// Paths of files that the console's commands may access.
#pragma once

#include "client/frame/config/GamePath.h"
#include "engine/files/Files.h"

namespace client {

// A file in the cache path. It lists the files that a server has pushed, one path per line.
constexpr const char* syncFileList = "__sync_file_list__.txt";

// Returns the path of a file in the writable folder. Throws if the name leads out of that folder.
inline fs::path WritableFile(const std::string& name) {
    return JoinInside(GamePath::writablePath, name);
}
inline fs::path CacheFile(const char* name) {
    return fs::path(GamePath::cachePath) / name;
}

}  // namespace client
