// Base classes for types with a single shared instance.
//
//     class EventTable : public Singleton<EventTable> {...};                // a plain object, created on first use
//     class TimerManager : public SingletonBehaviour<TimerManager> {...};   // a component, created on first use
//     class Hud : public SharedSingletonBehaviour<Hud> {...};               // a component that a scene contains
//
// Describe the components with `(Component)` as their base. Main thread only.
#pragma once

#include "client/Common.h"
#include "engine/core/SceneObject.h"

namespace client {

template <class T>
class Singleton {
public:
    static T& Instance() {
        if (!s_Instance) s_Instance = new T;
        return *s_Instance;
    }
    // Returns the instance, or null before the first use; never creates one.
    static T* SharedInstance() { return s_Instance; }
    // Deletes the instance. The next call of `Instance` creates a new one.
    static void Release() { delete std::exchange(s_Instance, nullptr); }

protected:
    Singleton() = default;
    ~Singleton() = default;

private:
    static inline T* s_Instance = nullptr;  // not deleted at exit, as other static objects may still use it
};

// The component is on a scene object of its own, which survives scene changes.
template <class T>
class SingletonBehaviour : public Component {
public:
    static T& Instance() {
        if (!hasInstance()) {
            SceneObject& owner = SceneObject::Create("[Runtime]" + TypeOf<T>().shortName);
            T& instance = owner.AddComponent<T>();
            m_Instance = &instance;
            owner.KeepAcrossScenes();
            m_HasInstance = true;
        }
        return *m_Instance;
    }
    static bool hasInstance() { return m_HasInstance && m_Instance; }

    void OnDestroy() override {
        if (m_Instance == Ref<T>(static_cast<T*>(this))) m_HasInstance = false;
    }

private:
    static inline bool m_HasInstance = false;
    static inline Ref<T> m_Instance;
};

// `Instance` is the newest component of the type, between its `Awake` and its `OnDestroy`. Overrides of these two must
// call the base.
template <class T>
class SharedSingletonBehaviour : public Component {
public:
    static T* Instance() { return s_Instance.get(); }
    static bool hasInstance() { return bool(s_Instance); }
    static void SetInstance(T* instance) { s_Instance = instance; }

    void Awake() override { s_Instance = static_cast<T*>(this); }
    void OnDestroy() override {
        if (s_Instance == Ref<T>(static_cast<T*>(this))) s_Instance = nullptr;  // a newer component stays the instance
    }

private:
    static inline Ref<T> s_Instance;
};

}  // namespace client
