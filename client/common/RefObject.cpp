/*
 * Gives up references to a counted object, at once or after a delay, and has the object delete
 * itself when the last one is gone.
 */
#include "client/common/RefObject.h"

#include "engine/core/Log.h"
#include "engine/core/Sequence.h"
#include "engine/core/Time.h"
#include "engine/core/World.h"

namespace client {
namespace {

// Ends with the world at the latest.
Sequence HoldUntil(CountedPtr<RefObject> object, double due) {
    co_await Until([due] { return Time::exactUnscaledTime() > due; });
}

}  // namespace

void RefObject::Release() {
    // A surplus release is only logged and leaves the count alone, so it can't reach DeleteSelf
    // again.
    if (m_ReferencedCount <= 0) {
        LogError("{} released without an owner", typeid(*this).name());
        return;
    }
    if (--m_ReferencedCount == 0) DeleteSelf();
}

void RefObject::AutoRelease(float delay) {
    if (delayRelease)
        delayRelease(*this, delay);
    else if (World::exists())
        RunSequence(HoldUntil(CountedPtr<RefObject>(this, false), Time::exactUnscaledTime() + delay));
    else
        Release();
}

}  // namespace client
