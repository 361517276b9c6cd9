// A content server that falls silent, or sends a byte now and then, costs the player one wait, not one for each file.
// From then on what is here serves, in whatever version. Downloads are still begun, but nobody waits for them; the
// first one that is answered, be it with an error, tells that the server is back.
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
    LogWarning("the content server is silent: {} had to be given up", path);
}

// A server may also have been away since the start, so that nobody knows where to ask, or answer for all files but one.
bool UpdateManager::ServesOlder(const std::string& path) const {
    return (silentSince_ || !hasCDNBaseURL() || stalled_.contains(path)) &&
           (m_LocalVersion.Contains(path) || internal_.Find(path));
}

// What isn't here at all is worth more patience, as somebody may be riding through a tunnel; but not for each file
// anew. Where nobody has tried for as long, the server may have come back unnoticed.
bool UpdateManager::IsWorthWaiting(const std::string& path) const {
    if (ServesOlder(path)) return false;
    const double now = Time::realTime(), patience = 4 * KilnWebRequestFileDownloader::stallTimeout;
    return !silentSince_ || now < *silentSince_ + patience || now > lastStall_ + patience;
}

}  // namespace client
