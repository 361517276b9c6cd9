// Pools of plain objects. Main thread only.
//
//     static ObjectPool<Timer>& pool = *new ObjectPool<Timer>("Timer");
//     std::unique_ptr<Timer> timer = pool.Get();
//     pool.Recycle(std::move(timer));
//
// Pools register in ObjectPoolStatistics and never unregister, so they must not be destroyed.
#pragma once

#include "client/Common.h"
#include "engine/core/Errors.h"

namespace client {

class IObjectPool {
public:
    virtual int countAll() const = 0;  // objects created, minus those dropped because the pool was full
    virtual int countInactive() const = 0;
    virtual void ClearObjectPool() = 0;

protected:
    ~IObjectPool() = default;
};

class ObjectPoolStatistics {
public:
    static void Register(IObjectPool& pool, std::string name);
    static std::string GetStatistics();
    // Destroys the unused objects of all pools. Called when memory is low.
    static void ClearObjectPools();
    // Returns the default name of a pool for this type.
    static std::string NameOf(const std::type_info& type);
};

struct ObjectPoolDefines {
    static constexpr int MAX_POOL_SIZE = 128;
};

template <class T>
class ObjectPoolBase : public IObjectPool {
public:
    explicit ObjectPoolBase(std::string typeName, std::function<void(T&)> onRelease = nullptr,
                            int maxPoolSize = ObjectPoolDefines::MAX_POOL_SIZE)
        : m_ActionOnRelease(std::move(onRelease)), m_MaxPoolSize(maxPoolSize) {
        ObjectPoolStatistics::Register(*this, std::move(typeName));
    }

    int countAll() const override { return countAll_; }
    int countInactive() const override { return int(m_Stack.size()); }
    int countActive() const { return countAll() - countInactive(); }
    void ClearObjectPool() override { m_Stack.clear(); }

    // Returns an unused object, or null if the pool is empty.
    std::unique_ptr<T> TryGet() {
        if (m_Stack.empty()) return nullptr;
        std::unique_ptr<T> element = std::move(m_Stack.back());
        m_Stack.pop_back();
        return element;
    }

    void Recycle(std::unique_ptr<T> element) {
        if (!element) return;
        if (m_ActionOnRelease) m_ActionOnRelease(*element);
        if (countInactive() > m_MaxPoolSize)
            --countAll_;
        else
            m_Stack.push_back(std::move(element));
    }

    // Adds one to `countAll`. Must be called for each object that was created elsewhere and will be returned to this
    // pool.
    void CountMade() { ++countAll_; }

private:
    std::vector<std::unique_ptr<T>> m_Stack;
    std::function<void(T&)> m_ActionOnRelease;
    int m_MaxPoolSize, countAll_ = 0;
};

template <class T>
class ObjectPool final : public ObjectPoolBase<T> {
public:
    explicit ObjectPool(std::string typeName, std::function<void(T&)> onRelease = nullptr,
                        int maxPoolSize = ObjectPoolDefines::MAX_POOL_SIZE, std::function<void(T&)> onGet = nullptr)
        : ObjectPoolBase<T>(std::move(typeName), std::move(onRelease), maxPoolSize), m_ActionOnGet(std::move(onGet)) {}

    std::unique_ptr<T> Get() {
        std::unique_ptr<T> element = this->TryGet();
        if (!element) {
            element = std::make_unique<T>();
            this->CountMade();
        }
        if (m_ActionOnGet) m_ActionOnGet(*element);
        return element;
    }

private:
    std::function<void(T&)> m_ActionOnGet;
};

// An object that resets itself when it returns to its pool.
class IRecyclable {
public:
    virtual void OnRecycle() = 0;

protected:
    ~IRecyclable() = default;
};

// A pool for each type that has `void OnRecycle()`.
template <class T>
class ObjectRecyclablePool {
public:
    static std::unique_ptr<T> Get() { return pool().Get(); }
    static void Recycle(std::unique_ptr<T> element) { pool().Recycle(std::move(element)); }
    static ObjectPool<T>& pool() {
        static auto& pool =
            *new ObjectPool<T>(ObjectPoolStatistics::NameOf(typeid(T)), [](T& element) { element.OnRecycle(); });
        return pool;
    }
};

// Pools for a family of classes, one for each kind: the command pool has one for each kind of command.
//
//     ObjectPoolDictionaryUtils::Cache<int, Command> free;
//     std::unique_ptr<MoveCommand> move = ObjectPoolDictionaryUtils::Get<MoveCommand>(free, kind, reset);
//     ObjectPoolDictionaryUtils::Recycle(free, kind, std::move(command));
namespace ObjectPoolDictionaryUtils {

template <class Key, class T>
using Cache = std::unordered_map<Key, ObjectPoolBase<T>*>;

template <class Returned, class Key, class T>
std::unique_ptr<Returned> Get(Cache<Key, T>& freeCache, const std::type_identity_t<Key>& key,
                              std::function<void(T&)> onRecycle = nullptr,
                              int maxPoolSize = ObjectPoolDefines::MAX_POOL_SIZE) {
    ObjectPoolBase<T>*& pool = freeCache[key];
    if (!pool)
        pool = new ObjectPoolBase<T>(fmt::format("{}@{}", ObjectPoolStatistics::NameOf(typeid(T)), key),
                                     std::move(onRecycle), maxPoolSize);
    std::unique_ptr<T> element = pool->TryGet();
    if (!element) {
        pool->CountMade();
        return std::make_unique<Returned>();
    }
    auto* returned = dynamic_cast<Returned*>(element.get());
    if (!returned)
        throw WrongType(fmt::format("the pool for {} holds a {}", key, ObjectPoolStatistics::NameOf(typeid(*element))));
    element.release();
    return std::unique_ptr<Returned>(returned);
}

// Returns an element to the pool for its kind, or destroys it if there is no such pool.
template <class Key, class T>
void Recycle(Cache<Key, T>& freeCache, const std::type_identity_t<Key>& key,
             std::unique_ptr<std::type_identity_t<T>> element) {
    if (auto pool = freeCache.find(key); pool != freeCache.end()) pool->second->Recycle(std::move(element));
}

}  // namespace ObjectPoolDictionaryUtils

// A weak pointer to a pooled object; becomes empty when the object has returned to its pool.
template <class T>
class PooledObjectPtr {
public:
    explicit PooledObjectPtr(T* target) : m_Target(target) {}
    virtual ~PooledObjectPtr() = default;
    T* target() const { return m_Target; }
    // Empties the pointer if the object has been reused for something else since.
    virtual void CheckVaild() = 0;
    virtual void Reset() { m_Target = nullptr; }

protected:
    T* m_Target;
};

}  // namespace client
