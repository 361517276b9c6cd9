// An immutable list that records share. It takes 8 bytes, and is null if the file has no entries.
//
//     SharedList<int> ids = RawFileReaderUtils::List_intRead(file);
//     if (ids) Use(ids[0]);
//     for (int id : ids) ...            // a null list counts as empty
//
// An index past the end throws. Main thread only.
#pragma once

#include "client/Common.h"
#include "engine/core/Errors.h"
#include "engine/core/Type.h"

namespace client {

template <class T>
class SharedList {
    struct Head {
        uint32_t uses, size;
    };
    static constexpr size_t offset = std::max(sizeof(Head), alignof(T));

public:
    using value_type = T;

    SharedList() = default;
    SharedList(std::nullptr_t) {}
    SharedList(std::initializer_list<T> values)
        : SharedList(values.size(), [&](T* items) { std::uninitialized_copy(values.begin(), values.end(), items); }) {}
    // Creates a list of `size` elements, which `fill` constructs in uninitialised memory. If `fill` throws, it must
    // have destroyed them.
    template <class Fill>
    SharedList(size_t size, Fill fill) {
        if (size == 0) return;
        auto memory = std::unique_ptr<char[]>(new char[offset + size * sizeof(T)]);
        fill(reinterpret_cast<T*>(memory.get() + offset));
        items_ = reinterpret_cast<T*>(memory.release() + offset);
        head() = {1, static_cast<uint32_t>(size)};
    }
    SharedList(std::vector<T> values)
        : SharedList(values.size(), [&](T* items) { std::uninitialized_move(values.begin(), values.end(), items); }) {}
    SharedList(const SharedList& other) : items_(other.items_) {
        if (items_) ++head().uses;
    }
    SharedList(SharedList&& other) noexcept : items_(std::exchange(other.items_, nullptr)) {}
    SharedList& operator=(SharedList other) noexcept {
        std::swap(items_, other.items_);
        return *this;
    }
    ~SharedList() {
        if (!items_ || --head().uses > 0) return;
        std::destroy_n(items_, head().size);
        delete[] (reinterpret_cast<char*>(items_) - offset);
    }

    explicit operator bool() const { return items_ != nullptr; }
    size_t size() const { return items_ ? head().size : 0; }
    bool empty() const { return !items_; }
    const T* begin() const { return items_; }
    const T* end() const { return items_ + size(); }
    const T* data() const { return items_; }
    const T& operator[](size_t index) const {
        if (index >= size()) throw OutOfRange(fmt::format("no entry {} in a list of {}", index, size()));
        return items_[index];
    }

    // Replaces the list by an unshared copy with `size` elements. Needed by the type registry to fill a list.
    void resize(size_t size) {
        SharedList own(size, [&](T* items) {
            size_t kept = std::min(size, this->size());
            std::uninitialized_copy_n(begin(), kept, items);
            std::uninitialized_value_construct_n(items + kept, size - kept);
        });
        std::swap(items_, own.items_);
    }

    friend bool operator==(const SharedList& a, const SharedList& b) {
        return std::equal(a.begin(), a.end(), b.begin(), b.end());
    }

private:
    Head& head() const { return *reinterpret_cast<Head*>(reinterpret_cast<char*>(items_) - offset); }

    T* items_ = nullptr;
};

}  // namespace client

template <class T>
inline constexpr bool engine::detail::isList<client::SharedList<T>> = true;
