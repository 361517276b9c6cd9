// Containers that hold references to reference-counted objects.
#pragma once

#include "client/frame/base/RefObject.h"
#include "engine/core/Lists.h"
#include "engine/core/OrderedMap.h"

namespace client {

// A map. Replacing or removing a value releases it.
template <class K, class V>
using RefDictionary = OrderedMap<K, CountedPtr<V>>;

template <class T>
class RefList {
public:
    int Count() const { return int(data.size()); }
    const CountedPtr<T>& operator[](int index) const { return At(data, index); }
    void Set(int index, T* value) { CountedPtr<T> old = std::exchange(At(data, index), CountedPtr<T>(value)); }

    void Add(T& o) { data.emplace_back(&o); }
    void Insert(int index, T& o) { data.insert(data.begin() + index, CountedPtr<T>(&o)); }
    bool Contains(const T& o) const { return engine::Contains(data, &o); }
    void TryAdd(T& o) {
        if (!Contains(o)) Add(o);
    }
    void RemoveAt(int index) {
        CountedPtr<T> removed = std::move(At(data, index));
        data.erase(data.begin() + index);
    }
    // Removes all occurrences.
    void Remove(const T& o) {
        for (int i = Count(); i-- > 0;)
            if (i < Count() && data[size_t(i)] == &o) RemoveAt(i);
    }
    void Clear() { auto removed = std::exchange(data, {}); }  // the destruction of an object may call this list again
    void CopyFrom(const auto& source) {
        for (const auto& o : source) data.emplace_back(&*o);
    }

    auto begin() const { return data.begin(); }
    auto end() const { return data.end(); }

private:
    std::vector<CountedPtr<T>> data;
};

}  // namespace client
