// Free objects kept for reuse. Main thread only.
//
//     static ObjectPool<Timer>& pool = *new ObjectPool<Timer>("Timer");
//     std::unique_ptr<Timer> timer = pool.Get();
//     pool.Recycle(std::move(timer));
//
// Every pool stands in ObjectPoolStatistics for good, so pools are never destroyed.
#pragma once

#include "client/Common.h"

namespace client {

// The statistics reach pools of different element types through this interface.
class IObjectPool {
public:
    virtual int countAll() const = 0;  // made here and not dropped
    virtual int countInactive() const = 0;
    virtual void ClearObjectPool() = 0;

protected:
    // Protected and not virtual: nobody can delete a pool through the plain pointers that
    // ObjectPoolStatistics keeps.
    ~IObjectPool() = default;
};

class ObjectPoolStatistics {
public:
    static void Register(IObjectPool& pool, std::string name) { pools().emplace_back(std::move(name), &pool); }
    static std::string GetStatistics() {
        std::string report = "ObjectPools:\n";
        for (auto& [name, pool] : pools()) report += fmt::format("\t{}={}\n", name, pool->countInactive());
        return report;
    }
    // On low memory.
    static void ClearObjectPools() {
        for (auto& [name, pool] : pools()) pool->ClearObjectPool();
    }

private:
    static std::vector<std::pair<std::string, IObjectPool*>>& pools() {
        // Created on first use, so a pool that is constructed during static initialisation of any
        // source file can register. It is never freed, so it also outlasts the destructors of
        // other statics at exit.
        static auto& pools = *new std::vector<std::pair<std::string, IObjectPool*>>;
        return pools;
    }
};

struct ObjectPoolDefines {
    static constexpr int MAX_POOL_SIZE = 128;
};

template <class T>
class ObjectPool final : public IObjectPool {
public:
    explicit ObjectPool(std::string typeName, std::function<void(T&)> onRelease = nullptr,
                        int maxPoolSize = ObjectPoolDefines::MAX_POOL_SIZE)
        : m_ActionOnRelease(std::move(onRelease)), m_MaxPoolSize(maxPoolSize) {
        ObjectPoolStatistics::Register(*this, std::move(typeName));
    }

    int countAll() const override { return countAll_; }
    int countInactive() const override { return int(m_Stack.size()); }
    // Destroys just the free objects. Those handed out belong to their users and can still be
    // recycled later.
    void ClearObjectPool() override { m_Stack.clear(); }

    std::unique_ptr<T> Get() {
        if (m_Stack.empty()) {
            ++countAll_;
            return std::make_unique<T>();
        }
        // The object recycled last goes out first. Its constructor doesn't run again, so it keeps
        // the state its previous user left, except for what m_ActionOnRelease resets.
        std::unique_ptr<T> element = std::move(m_Stack.back());
        m_Stack.pop_back();
        return element;
    }

    void Recycle(std::unique_ptr<T> element) {
        // Runs before the size check, so it also sees objects that the full pool then drops. A
        // dropped one is destroyed when `element` goes out of scope.
        if (m_ActionOnRelease) m_ActionOnRelease(*element);
        if (countInactive() > m_MaxPoolSize)
            --countAll_;
        else
            m_Stack.push_back(std::move(element));
    }

private:
    std::vector<std::unique_ptr<T>> m_Stack;
    std::function<void(T&)> m_ActionOnRelease;
    int m_MaxPoolSize, countAll_ = 0;
};

}  // namespace client
