// Something that is to be ended before its destructor, once.
#pragma once

#include "client/Common.h"

namespace client {

class DisposableObject {
public:
    virtual ~DisposableObject() = default;
    void Dispose() { Dispose(true); }

protected:
    // Without `disposing` it only counts as ended.
    virtual void Dispose(bool disposing) {
        if (std::exchange(disposed, true)) return;
        if (disposing) DODispose();
    }
    virtual void DODispose() = 0;
    bool disposed = false;
};

}  // namespace client
