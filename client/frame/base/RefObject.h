// Shared objects that count their owners and end themselves with the last one: back to a pool, or freeing what they
// hold.
//
//     class Record : public RefObject {
//         void DeleteSelf() override { pool.Recycle(std::unique_ptr<Record>(this)); }
//     };
//     CountedPtr<Record> record(pool.Get().release());   // counts by itself
//     ReleaseLater(std::move(record));                   // whoever takes it over has a moment to do so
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
    RefObject(const RefObject&) {}  // owners are not copied
    RefObject& operator=(const RefObject&) { return *this; }

    int ReferencedCount() const { return m_ReferencedCount; }

    // For scripts and others that can't hold a CountedPtr.
    void Retain() { ++m_ReferencedCount; }
    void Release();
    // Releases once, `delay` seconds of unscaled time later.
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
