// The ordered children of a node. Most nodes have only one, which is stored without a list.
#pragma once

#include "client/action/Action.h"

namespace client {

class ActionChildren {
public:
    ActionChildren() = default;
    ActionChildren(const ActionChildren&) = delete;
    ~ActionChildren() {
        clear();
        if (room_) delete[] list_;
    }

    size_t size() const { return size_; }
    bool empty() const { return size_ == 0; }
    Action* operator[](size_t index) const { return begin()[index]; }
    Action* const* begin() const { return room_ ? list_ : &only_; }
    Action* const* end() const { return begin() + size_; }

    void reserve(size_t count) {
        if (count <= std::max(room_, 1u)) return;
        auto list = std::make_unique<Action*[]>(count);
        std::copy(begin(), end(), list.get());
        if (room_) delete[] list_;
        list_ = list.release();
        room_ = uint32_t(count);
    }
    void push_back(ActionPtr child) {
        if (size_ == std::max(room_, 1u)) reserve(size_ * 2);
        (room_ ? list_[size_] : only_) = child.release();
        ++size_;
    }
    // Returns the children to the pool of nodes. Keeps the list's memory, because skill playback often fills and clears
    // nodes.
    void clear() {
        for (; size_ > 0; --size_) ReturnAction()(begin()[size_ - 1]);
    }

private:
    union {
        Action* only_ = nullptr;
        Action** list_;
    };
    // room_: capacity of `list_`; if it is 0, there is no list, and `only_` holds the child
    uint32_t size_ = 0, room_ = 0;
};

}  // namespace client
