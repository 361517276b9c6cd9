// Lists and arrays that keep their memory between uses.
//
//     PooledList<std::string> names;              // empty; returns to the pool at the end of the block
//     names->push_back("ui/login.ab");
//
//     std::vector<float> heights = ArrayPool<float>::Get(256);   // 256 zeros
//     ArrayPool<float>::Recycle(std::move(heights));
#pragma once

#include "client/assets/pools/ObjectPool.h"

namespace client {

template <class T>
class ListPool final : public IObjectPool {
public:
    static std::vector<T> Get() { return pool().Take(); }
    static void Recycle(std::vector<T> list) { pool().Put(std::move(list)); }
    static ListPool& pool() {
        static auto& pool = *new ListPool;
        return pool;
    }

    int countAll() const override { return countAll_; }
    int countInactive() const override { return int(free_.size()); }
    void ClearObjectPool() override { free_.clear(); }

private:
    ListPool() { ObjectPoolStatistics::Register(*this, ObjectPoolStatistics::NameOf(typeid(std::vector<T>))); }

    std::vector<T> Take() {
        if (free_.empty()) return ++countAll_, std::vector<T>();
        std::vector<T> list = std::move(free_.back());
        free_.pop_back();
        return list;
    }
    void Put(std::vector<T> list) {
        list.clear();
        if (countInactive() > ObjectPoolDefines::MAX_POOL_SIZE)
            --countAll_;
        else
            free_.push_back(std::move(list));
    }

    std::vector<std::vector<T>> free_;
    int countAll_ = 0;
};

template <class T>
class PooledList {
public:
    PooledList() : list_(ListPool<T>::Get()) {}
    ~PooledList() { ListPool<T>::Recycle(std::move(list_)); }
    PooledList(const PooledList&) = delete;

    std::vector<T>& operator*() { return list_; }
    std::vector<T>* operator->() { return &list_; }

private:
    std::vector<T> list_;
};

// Arrays are pooled by their exact length.
template <class T>
class ArrayPool {
public:
    static constexpr int MAXCOUNT = 64;

    static std::vector<T> Get(int size) {
        std::vector<std::vector<T>>& free = lookup()[size];
        if (free.empty()) return std::vector<T>(size_t(size));
        std::vector<T> array = std::move(free.back());
        free.pop_back();
        return array;
    }
    static void Recycle(std::vector<T> array) {
        std::vector<std::vector<T>>& free = lookup()[int(array.size())];
        if (int(free.size()) > MAXCOUNT) return;
        std::fill(array.begin(), array.end(), T());
        free.push_back(std::move(array));
    }

private:
    static std::unordered_map<int, std::vector<std::vector<T>>>& lookup() {
        static auto& s_ArrayPoolLookup = *new std::unordered_map<int, std::vector<std::vector<T>>>;
        return s_ArrayPoolLookup;
    }
};

}  // namespace client
