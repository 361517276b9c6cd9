// Shared objects that go back to their pool with their last holder.
//
//     class Record : public Counted {
//         void Released() override { pool.Recycle(std::unique_ptr<Record>(this)); }
//     };
//     CountedPtr<Record> record(pool.Get().release());
#pragma once

#include <boost/smart_ptr/intrusive_ptr.hpp>

#include "client/Common.h"

namespace client {

template <class T>
using CountedPtr = boost::intrusive_ptr<T>;

class Counted {
public:
    virtual ~Counted() = default;
    int holders() const { return holders_; }

protected:
    virtual void Released() = 0;

private:
    friend void intrusive_ptr_add_ref(Counted* object) { ++object->holders_; }
    friend void intrusive_ptr_release(Counted* object) {
        if (--object->holders_ == 0) object->Released();
    }
    int holders_ = 0;
};

}  // namespace client
