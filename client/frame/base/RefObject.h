// Reference-counted objects. When the last reference is released, `DeleteSelf` returns the object to its pool or frees
// it.
//
//     class Record : public RefObject {
//         void DeleteSelf() override { pool.Recycle(std::unique_ptr<Record>(this)); }
//     };
//     CountedPtr<Record> record(pool.Get().release());   // retains and releases automatically
//     ReleaseLater(std::move(record));                   // gives a new owner time to retain it
//
// Main thread only.
#pragma once

#include <boost/smart_ptr/intrusive_ptr.hpp>

#include "client/Common.h"

namespace client {

template <class T>
using CountedPtr = boost::intrusive_ptr<T>;

class RefObject {
public:
    virtual ~RefObject() = default;
    RefObject() = default;
    RefObject(const RefObject&) {}  // a copy starts without references
    RefObject& operator=(const RefObject&) { return *this; }

    int ReferencedCount() const { return m_ReferencedCount; }

    // For scripts and other callers that can't hold a CountedPtr.
    void Retain() { ++m_ReferencedCount; }
    void Release();
    // Releases one reference after `delay` seconds of unscaled time.
    void AutoRelease(float delay = 0.1f);

protected:
    virtual void DeleteSelf() = 0;

private:
    friend void intrusive_ptr_add_ref(RefObject* object) { object->Retain(); }
    friend void intrusive_ptr_release(RefObject* object) { object->Release(); }
    int32_t m_ReferencedCount = 0;
};

template <class T>
void ReleaseLater(CountedPtr<T> object, float delay = 0.1f) {
    if (object) object.detach()->AutoRelease(delay);
}

}  // namespace client
