// How others hold an object that its owner reuses. The owner makes a new pointer for each life of the object and cleans
// it when that life ends; whoever still has it then finds it empty.
//
//     std::shared_ptr<WeakPtr<Creature>> target = creature.weakPtr();
//     if (WeakPtrUtils::IsValid(target)) target->Object()->Hit();
#pragma once

#include "client/Common.h"
#include "engine/core/Log.h"
#include "engine/core/Object.h"

namespace client {

class IWeakPtr {
public:
    virtual ~IWeakPtr() = default;
    virtual void Clean() = 0;
    virtual bool IsVaild() const = 0;
};

// How to keep what others own. Engine objects may die without a word; a read then gives none. An interface that only
// they have says so by `using EngineObject = void;`.
template <class T>
concept IsEngineObject = std::is_base_of_v<engine::Object, T> || requires { typename T::EngineObject; };
template <class T>
using WeaklyHeld = std::conditional_t<IsEngineObject<T>, Ref<T>, T*>;

template <class T>
class WeakPtr : public IWeakPtr {
public:
    WeakPtr() = default;
    // Valid even with none, until somebody asks IsVaildSafe.
    explicit WeakPtr(T* o) : m_Object(o), m_Valid(true) {}

    void Clean() override {
        m_Object = nullptr;
        m_Valid = false;
    }
    bool IsVaild() const override { return m_Valid; }
    T* Object() const {
        if (!m_Valid) LogError("please use IsValid to check If Object Valid");
        return rawObject();
    }
    T* rawObject() const { return m_Object ? &*m_Object : nullptr; }
    bool IsVaildSafe() {
        if (m_Valid && !m_Object) Clean();
        return m_Valid;
    }

private:
    WeaklyHeld<T> m_Object = nullptr;
    bool m_Valid = false;
};

struct WeakPtrUtils {
    // For pointers of any kind.
    static bool IsValid(const auto& ptr) { return ptr && ptr->IsVaild(); }
};
struct WeakPtrUtls {
    static bool IsNullOrEmpty(const auto& ptr) { return !WeakPtrUtils::IsValid(ptr); }
};

}  // namespace client
