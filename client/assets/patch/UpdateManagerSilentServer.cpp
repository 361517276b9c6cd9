// If a content server stops responding, or only sends a byte now and then, the player waits once, not once for each
// file. After that, the files on the device are used, whatever their version. Downloads are still started, but nobody
// waits for them. The first one that gets a response, even an error, shows that the server is back.
#include "client/assets/patch/KilnWebRequestFileDownloader.h"
#include "client/assets/patch/UpdateManager.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"

namespace client {

void UpdateManager::NoteAnswer(const std::string& path, bool hasStalled) {
    if (!hasStalled) {
        stalled_.erase(path);
        silentSince_.reset();
        return;
    }
    stalled_.insert(path);
    lastStall_ = Time::realTime();
    if (silentSince_) return;
    silentSince_ = lastStall_;
    LogWarning("the content server doesn't respond: the download of {} was stopped", path);
}

// An older copy is used in three cases: the server has stopped responding, the server has been unreachable since the
// start (so that its address is unknown), or only the download of this file has stalled.
bool UpdateManager::ServesOlder(const std::string& path) const {
    return (silentSince_ || !hasCDNBaseURL() || stalled_.contains(path)) &&
           (m_LocalVersion.Contains(path) || internal_.Find(path));
}

// Returns whether the player should wait for this download. While the server doesn't respond, the player only waits for
// files that are missing on the device, and only for the first minutes, since the connection may be interrupted
// briefly. If the last attempt was minutes ago, the player waits again, since the server may be back.
bool UpdateManager::IsWorthWaiting(const std::string& path) const {
    if (ServesOlder(path)) return false;
    const double now = Time::realTime(), patience = 4 * KilnWebRequestFileDownloader::stallTimeout;
    return !silentSince_ || now < *silentSince_ + patience || now > lastStall_ + patience;
}

}  // namespace client
