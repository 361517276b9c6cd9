// An object that is released explicitly, once, before its destructor runs.
#pragma once

#include "client/Common.h"

namespace client {

class DisposableObject {
public:
    virtual ~DisposableObject() = default;
    void Dispose() { Dispose(true); }

protected:
    // Releases the object. With `disposing` false, it is only marked as released.
    virtual void Dispose(bool disposing) {
        if (std::exchange(disposed, true)) return;
        if (disposing) DODispose();
    }
    virtual void DODispose() = 0;
    bool disposed = false;
};

}  // namespace client
