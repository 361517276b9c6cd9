// Weak pointers to objects that are reused, for example from a pool. The owner creates a new pointer for each use of
// the object and calls `Clean` when that use ends; all holders of the pointer then find it empty.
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

// `WeaklyHeld` is the type for holding an object without owning it: for engine objects a `Ref`, which is null once the
// object is destroyed, else a plain pointer. An interface that only engine objects implement declares `using
// EngineObject = void;`.
template <class T>
concept IsEngineObject = std::is_base_of_v<engine::Object, T> || requires { typename T::EngineObject; };
template <class T>
using WeaklyHeld = std::conditional_t<IsEngineObject<T>, Ref<T>, T*>;

template <class T>
class WeakPtr : public IWeakPtr {
public:
    WeakPtr() = default;
    // If `o` is null, IsVaild nevertheless returns true until `IsVaildSafe` is called.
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
    // Returns whether the pointer isn't null and its object is still in use. Accepts all types of pointers.
    static bool IsValid(const auto& ptr) { return ptr && ptr->IsVaild(); }
};
struct WeakPtrUtls {
    static bool IsNullOrEmpty(const auto& ptr) { return !WeakPtrUtils::IsValid(ptr); }
};

}  // namespace client
