// The children of one parent or the roots of one scene, in order. A removed item leaves a gap, and the next reader
// closes all gaps at once: destroying thousands of objects costs one pass.
#pragma once

#include <algorithm>
#include <cstdint>
#include <span>
#include <vector>

namespace engine {

template <class T>
class Siblings {
public:
    const std::vector<T*>& all() const {
        if (holes_ > 0) Close();
        return list_;
    }
    size_t count() const { return list_.size() - holes_; }

    void Add(T& item) {
        item.siblingPlace_ = uint32_t(list_.size());
        list_.push_back(&item);
    }
    void Remove(const T& item) {
        if (item.siblingPlace_ >= list_.size() || list_[item.siblingPlace_] != &item) return;  // removed already
        list_[item.siblingPlace_] = nullptr;
        ++holes_;
        for (; !list_.empty() && !list_.back(); --holes_) list_.pop_back();
    }
    void Replace(const T& old, T& now) {
        now.siblingPlace_ = old.siblingPlace_;
        list_[old.siblingPlace_] = &now;
    }
    void Move(T& item, int index) {
        Close();
        const auto place = list_.begin() + item.siblingPlace_;
        const auto target = list_.begin() + std::clamp(index, 0, int(list_.size()) - 1);
        place < target ? std::rotate(place, place + 1, target + 1) : std::rotate(target, place, place + 1);
        Number();
    }
    // Moves the given items to the front, in the given order. The other items keep their order. Returns false if
    // nothing changed.
    bool PutFirst(std::span<T* const> items) {
        Close();
        if (std::equal(items.begin(), items.end(), list_.begin())) return false;
        for (const T* item : items) list_[item->siblingPlace_] = nullptr;
        std::remove(list_.rbegin(), list_.rend(), nullptr);
        std::copy(items.begin(), items.end(), list_.begin());
        Number();
        return true;
    }
    uint32_t IndexOf(const T& item) const {
        if (holes_ > 0) Close();
        return item.siblingPlace_;
    }

private:
    void Close() const {
        std::erase(list_, nullptr);
        holes_ = 0;
        Number();
    }
    void Number() const {
        for (size_t i = 0; i < list_.size(); ++i) list_[i]->siblingPlace_ = uint32_t(i);
    }

    mutable std::vector<T*> list_;
    mutable size_t holes_ = 0;
};

}  // namespace engine
