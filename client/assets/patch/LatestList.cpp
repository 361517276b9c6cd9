#include "client/assets/patch/LatestList.h"

#include "client/assets/patch/UpdateManager.h"
#include "engine/core/Attempt.h"
#include "engine/files/Checksum.h"
#include "engine/files/Removing.h"
#include "engine/web/WebRequest.h"

namespace client {
namespace {

std::string Folder() {
    return UpdateManager::AbsoluteServerABInfoFileExternal() + ".latest";
}

}  // namespace

// The checksum is sent by a server and could contain any text, also a path. So the file's name is its hash.
LatestList::LatestList(const std::string& md5) : path_(JoinPath(Folder(), Md5(md5))), lock_(path_) {
    if (md5.empty()) return;
    isKept_ = Attempt("latest file list", [&] {
        for (const fs::path& other : RemovableBelow(Folder()))
            if (other != path_ && PathLock(other.string()).TakeAlone()) fs::remove(other);
        MakeWayFor(path_);
        AppendToFile(path_, {});
    });
    // If another running client is already downloading this list, this one downloads it into memory.
    isKept_ = isKept_ && lock_.TakeAlone();
}

Bytes LatestList::Read() const {
    Bytes bytes;
    if (isKept_) Attempt("latest file list", [&] { bytes = ReadFile(path_); });
    return bytes;
}

bool LatestList::Continue(WebRequest& request) const {
    if (!isKept_) return false;
    constexpr int64_t largest = 64 << 20;  // so that no server can fill the disk
    request.SaveTo(path_, WebRequest::FileMode::Append);
    request.SetSizeLimit(largest);
    std::error_code missing;
    const auto size = fs::file_size(path_, missing);
    if (missing || size == 0) return false;
    request.SetHeader("Range", fmt::format("bytes={}-", size));
    return true;
}

Bytes LatestList::Take(const WebRequest& request) const {
    return isKept_ ? Read() : ToBytes(request.content());
}

void LatestList::Clear() const {
    // The file is kept, since the lock belongs to it.
    if (isKept_) Attempt("latest file list", [&] { fs::resize_file(path_, 0); });
}

}  // namespace client
