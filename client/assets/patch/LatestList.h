// The latest file list that was downloaded, or the part of it that has arrived. A long list can take more time than a
// bad connection lasts, so each attempt continues the previous one. A complete list isn't downloaded again.
//
//     LatestList latest(md5);
//     bool isContinued = latest.Continue(request);
//     request.Send();
//     co_await request;
//     Bytes list = latest.Take(request);
//
// The file is named after the list's checksum, so that parts of different lists are never combined.
#pragma once

#include "client/assets/patch/PathLock.h"
#include "engine/files/Bytes.h"

namespace engine {
class WebRequest;
}

namespace client {

class LatestList {
public:
    // `md5` is lower-case hex. If it is empty, nothing is kept: a list without a checksum could be outdated or damaged.
    // Removes all other lists.
    explicit LatestList(const std::string& md5);

    // Returns what has been received, or nothing if no list is kept.
    Bytes Read() const;
    // Lets the request download what is missing. Returns whether it continues an earlier attempt.
    bool Continue(WebRequest& request) const;
    // Returns the whole list after the request has succeeded.
    Bytes Take(const WebRequest& request) const;
    // Makes the next request start from the beginning.
    void Clear() const;

private:
    std::string path_;
    PathLock lock_;
    bool isKept_ = false;
};

}  // namespace client
